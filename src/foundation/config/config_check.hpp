#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

struct Config;

// All that is wrong with a document, each with its place: what the game would overlook or stumble over much later.
std::vector<std::string> CheckConfig(const std::string& text);

// The same for a downloaded one, which may have members that only a newer game knows.
std::vector<std::string> CheckConfig(const Config& config);

// A document that is sound in itself is also held against the rest of the design data.
using FurtherConfigCheck = std::function<std::vector<std::string>(const Config&)>;
std::vector<std::string> CheckConfigsIn(const std::filesystem::path& folder, const FurtherConfigCheck& further = {});
