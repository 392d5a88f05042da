#pragma once
#include <string>
#include <vector>

namespace engine {

// One piece of a page, from top to bottom.
struct HtmlBlock {
    enum Kinds { Title, Heading, Paragraph, Link, Picture };

    Kinds Kind = Paragraph;
    std::string Text;
    std::string Address = {};  // address of a link or a picture, as written in the page
    bool operator==(const HtmlBlock&) const = default;
};

// The headings, paragraphs, links and pictures of a page. Parse accepts any text.
struct HtmlPage {
    static constexpr std::size_t MaxBlocks = 200, MaxPictures = 8, MaxBlockBytes = 2000;
    static HtmlPage Parse(std::string_view html);

    std::vector<HtmlBlock> Blocks;
    bool IsCut = false;  // the page exceeds these limits, and its rest is missing
};

std::string ResolveLink(const std::string& pageAddress, const std::string& link);
std::string UnescapeFromUrl(std::string_view text);  // a % without two hexadecimal digits stays as it is

}
