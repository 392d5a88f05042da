#pragma once
#include <gtest/gtest.h>

#include <regex>

#include "engine/records/files.hpp"
#include "scratch.hpp"

// The game's design data for the option --design. The first change creates a copy, which is used from then on. It lacks
// the earlier balances that may lie beside today's, as games that cannot play today's would go on with them.
class OwnDesign {
public:
    explicit OwnDesign(const Scratch& machine) : _copy(machine / "design") {}

    std::filesystem::path Folder() const { return exists(_copy) ? _copy : "design"; }

    void Add(const std::string& file, const std::string& text) { files().Write(file, text); }
    void Change(const std::string& file, const std::string& pattern, const std::string& replacement) {
        const std::string before = files().Read(file);
        const std::string after = std::regex_replace(before, std::regex(pattern), replacement);
        EXPECT_NE(before, after) << file << " has no " << pattern;
        Add(file, after);
    }
    // Adds nodes in front of the town and its popups, and behind the loading screen.
    void AddToBaseScene(const std::string& nodes) {
        Change("scenes/base.json", R"(\{ "use": "LoadingScreen" \})",
               R"($&, { "name": "Extra", "Canvas": { "SortOrder": 700 }, "children": [)" + nodes + "] }");
    }

private:
    engine::Files files() {
        if (!exists(_copy)) {
            copy(Folder(), _copy, std::filesystem::copy_options::recursive);
            for (const auto& file : std::filesystem::directory_iterator("design/config"))
                if (const auto name = file.path().filename(); name.extension() == ".json" && name != "config.json")
                    remove(_copy / "config" / name);
        }
        return engine::Files(_copy);
    }

    std::filesystem::path _copy;
};
