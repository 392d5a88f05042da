#include "sprite_check.hpp"

#include <boost/property_tree/xml_parser.hpp>

namespace engine {

std::vector<std::filesystem::path> SpriteFilesIn(const std::string& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string name = file.path().filename();
        if (name.starts_with('.') || name.ends_with('~')) continue;  // an editor's own files
        if (file.is_regular_file() && file.path().extension() != ".txt") files.push_back(file.path());
    }
    return files;
}

// Finds an element that the game does not draw. Returns its name; empty if there is none.
static std::string invisiblePartOf(const boost::property_tree::ptree& drawing) {
    for (const auto& [name, part] : drawing) {
        if (name == "<xmlattr>") continue;
        if (name == "image" || name == "text" || name == "use") return name;
        if (const std::string inner = invisiblePartOf(part); !inner.empty()) return inner;
    }
    return "";
}

Names CheckSprites(const std::string& folder) {
    Names mistakes;
    for (const std::filesystem::path& path : SpriteFilesIn(folder)) {
        if (path.extension() == ".jpg") continue;
        if (path.extension() != ".svg") {
            mistakes.push_back(path.string() + ": sprites are SVG files; draw it as " + path.stem().string() + ".svg");
            continue;
        }
        try {
            boost::property_tree::ptree drawing;
            read_xml(path, drawing);
            const auto isGiven = [&](const std::string& side) {
                return std::strtof(drawing.get("svg.<xmlattr>." + side, "").c_str(), nullptr) > 0;
            };
            if (!drawing.count("svg")) mistakes.push_back(path.string() + ": this is no SVG");
            else if (!isGiven("width") || !isGiven("height"))
                mistakes.push_back(path.string() + R"(: its size is missing; write <svg width="96" height="96" ...)");
            if (const std::string part = invisiblePartOf(drawing); !part.empty())
                mistakes.push_back(path.string() + ": its <" + part + "> would be invisible; make paths of it");
        } catch (const boost::property_tree::xml_parser_error& error) {
            mistakes.push_back(path.string() + ": this SVG is broken in line " + std::to_string(error.line()) + ": " +
                               error.message());
        }
    }
    return mistakes;
}

}
