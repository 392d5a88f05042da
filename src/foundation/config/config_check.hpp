#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace engine {
struct Json;
}
struct Config;

// Lists all mistakes in a document with their places, including those that the game would ignore or notice only later.
std::vector<std::string> CheckConfig(const std::string& text);

// Checks a configuration that was downloaded. It may have members that only a newer version of the game knows, and
// slips with which the game plays all the same.
std::vector<std::string> CheckConfig(const Config& config);

// Lists the members of any document that its reader ignores. `understood` is the document as the reader writes it
// again.
std::vector<std::string> CheckSpelling(const engine::Json& given, const engine::Json& understood);

// Checks a document that is sound in itself against the rest of the design data.
using FurtherConfigCheck = std::function<std::vector<std::string>(const Config&)>;
std::vector<std::string> CheckConfigFile(const std::filesystem::path& file, const FurtherConfigCheck& further = {});
