#pragma once
#include <filesystem>
#include <string>
#include <vector>

// All that is wrong with a document, each with its place: what the game would overlook or stumble over much later.
std::vector<std::string> CheckConfig(const std::string& text);
std::vector<std::string> CheckConfigsIn(const std::filesystem::path& folder);
