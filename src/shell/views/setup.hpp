#pragma once
#include <filesystem>

namespace engine {
class Container;
class Design;
}

void RegisterViews(engine::Design& design);
void KnowTexts(engine::Design& design, const std::filesystem::path& folder);

void BindTexts(engine::Container& program, const std::filesystem::path& folder);
void BindTextDownload(engine::Container& application);
void BindViews(engine::Container& base);  // popups, back key and screens, for a scene that uses "MainUI"
