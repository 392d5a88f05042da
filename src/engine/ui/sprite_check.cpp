#include "sprite_check.hpp"

#include <boost/property_tree/xml_parser.hpp>
#include <filesystem>

namespace engine {

Names CheckSprites(const std::string& folder) {
    Names mistakes;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        const std::filesystem::path& path = file.path();
        if (!file.is_regular_file() || path.extension() == ".jpg" || path.extension() == ".txt") continue;
        if (path.extension() != ".svg") {
            mistakes.push_back(path.string() + ": sprites are SVG files; draw it as " + path.stem().string() + ".svg");
            continue;
        }
        try {
            boost::property_tree::ptree drawing;
            read_xml(path, drawing);
            if (!drawing.count("svg")) mistakes.push_back(path.string() + ": this is no SVG");
        } catch (const boost::property_tree::xml_parser_error& error) {
            mistakes.push_back(path.string() + ": this SVG is broken in line " + std::to_string(error.line()) + ": " +
                               error.message());
        }
    }
    return mistakes;
}

}
