#include "html.hpp"

#include <algorithm>
#include <charconv>
#include <map>
#include <set>
#include <utility>

#include "engine/core/characters.hpp"
#include "engine/records/utf8.hpp"

namespace engine {

namespace {

constexpr std::string_view htmlBlanks = " \t\r\n";

char32_t characterOfEntity(std::string_view name) {
    static const std::map<std::string_view, char32_t> named{{"amp", '&'},   {"lt", '<'},   {"gt", '>'},   {"quot", '"'},
                                                            {"apos", '\''}, {"nbsp", ' '}, {"copy", 0xA9}};
    if (named.contains(name)) return named.at(name);
    if (!name.starts_with('#')) return 0;
    const bool isHex = name.starts_with("#x");
    unsigned number = 0;
    std::from_chars(name.begin() + (isHex ? 2 : 1), name.end(), number, isHex ? 16 : 10);
    return number < 0x110000 ? number : 0;
}

// The text with entities resolved, and without control characters, broken UTF-8 and repeated blanks.
std::string plainTextOf(std::string_view html) {
    constexpr std::size_t maxEntity = 10;
    std::string text;
    while (!html.empty()) {
        char32_t character = TakeCharacter(html);
        if (const std::size_t end = html.substr(0, maxEntity).find(';'); character == '&' && end != html.npos)
            if (const char32_t named = characterOfEntity(html.substr(0, end))) {
                character = named;
                html.remove_prefix(end + 1);
            }
        if (character > ' ') Append(text, character);
        else if (!text.empty() && text.back() != ' ') text += ' ';
    }
    if (text.ends_with(' ')) text.pop_back();
    return text;
}

std::string attributeOf(std::string_view tag, const std::string& name) {
    for (const char quote : {'"', '\''})
        if (std::size_t start = tag.find(name + '=' + quote); start != tag.npos) {
            start += name.size() + 2;
            return plainTextOf(tag.substr(start, tag.find(quote, start) - start));
        }
    return "";
}

class HtmlReader {
public:
    HtmlPage Read(std::string_view html) {
        while (!html.empty() && _page.Blocks.size() < HtmlPage::MaxBlocks) {
            addText(takeUntil(html, "<"));
            if (html.starts_with("!--")) takeUntil(html, "-->");
            else if (!html.empty()) readTag(takeUntil(html, ">"));
        }
        endBlock();
        if (!html.empty()) _page.IsCut = true;
        if (!_hasTags) return {};
        return _page;
    }

private:
    static std::string_view takeUntil(std::string_view& text, std::string_view end) {
        const std::string_view taken = text.substr(0, text.find(end));
        text.remove_prefix(std::min(taken.size() + end.size(), text.size()));
        return taken;
    }

    void addText(std::string_view text) {
        if (!_hiddenUntil.empty()) return;
        _text += text;
        if (_isInLink) _links.back().Text += text;
        else if (text.find_first_not_of(htmlBlanks) != text.npos) _hasOwnText = true;
    }

    void readTag(std::string_view tag) {
        static const std::set<std::string> hidden{"script", "style", "title"};
        static const std::set<std::string> blocks{"html", "body", "p",  "div", "br", "li", "tr", "section",
                                                  "h1",   "h2",   "h3", "h4",  "h5", "h6", "hr", "img"};
        const bool isEnd = tag.starts_with('/');
        tag.remove_prefix(isEnd);
        const std::string name = ToLower(std::string(tag.substr(0, tag.find_first_of(" \t\r\n/"))));

        if (!_hiddenUntil.empty()) {
            if (isEnd && name == _hiddenUntil) _hiddenUntil.clear();
        } else if (hidden.contains(name) && !isEnd) {
            _hiddenUntil = name;
        } else if (name == "a") {
            _isInLink = !isEnd;
            if (_isInLink) _links.push_back({HtmlBlock::Link, "", attributeOf(tag, "href")});
        } else if (blocks.contains(name)) {
            _hasTags = true;
            endBlock();
            if (!isEnd) beginBlock(name, tag);
        }
    }

    void beginBlock(const std::string& name, std::string_view tag) {
        if (name == "h1") _kind = HtmlBlock::Title;
        else if (name.size() == 2 && name[0] == 'h' && name != "hr") _kind = HtmlBlock::Heading;
        else if (name == "li") _text = "• ";
        else if (name == "img" && ++_pictures > HtmlPage::MaxPictures) _page.IsCut = true;
        else if (name == "img") add({HtmlBlock::Picture, "", attributeOf(tag, "src")});
    }

    // The text of a link stays in its sentence. The link itself follows as a block of its own.
    void endBlock() {
        if (_hasOwnText) add({_kind, _text});
        for (HtmlBlock& link : std::exchange(_links, {}))
            if (!link.Address.empty()) add(std::move(link));
        _text.clear();
        _kind = HtmlBlock::Paragraph;
        _hasOwnText = false;
        _isInLink = false;
    }

    void add(HtmlBlock block) {
        const bool isTooMany = _page.Blocks.size() >= HtmlPage::MaxBlocks;
        if (isTooMany || block.Text.size() > HtmlPage::MaxBlockBytes) _page.IsCut = true;
        block.Text = plainTextOf(std::string_view(block.Text).substr(0, HtmlPage::MaxBlockBytes));
        const bool isEmpty = block.Kind == HtmlBlock::Picture ? block.Address.empty() : block.Text.empty();
        if (!isTooMany && !isEmpty) _page.Blocks.push_back(std::move(block));
    }

    HtmlPage _page;
    HtmlBlock::Kinds _kind = HtmlBlock::Paragraph;
    std::string _text, _hiddenUntil;
    std::vector<HtmlBlock> _links;
    std::size_t _pictures = 0;
    bool _hasTags = false, _hasOwnText = false, _isInLink = false;
};

}

HtmlPage HtmlPage::Parse(std::string_view html) { return HtmlReader().Read(html); }

std::string UnescapeFromUrl(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const std::string_view digits = text.substr(i + 1, 2);
        unsigned char byte = 0;
        const bool isEscape =
            text[i] == '%' && std::from_chars(digits.begin(), digits.end(), byte, 16).ptr - digits.begin() == 2;
        if (isEscape) i += 2;
        else byte = text[i] == '+' ? ' ' : text[i];
        plain += char(byte);
    }
    return plain;
}

std::string ResolveLink(const std::string& pageAddress, const std::string& link) {
    if (link.find(':') < link.find_first_of("/?#")) return link;
    const std::string page = pageAddress.substr(0, pageAddress.find_first_of("?#"));
    const std::size_t hostStart = page.find("//");
    const std::size_t pathStart = page.find('/', hostStart + 2);
    if (link.starts_with("//")) return page.substr(0, hostStart) + link;
    if (link.starts_with('/')) return page.substr(0, pathStart) + link;
    if (link.starts_with('?') || link.starts_with('#')) return page + link;
    return pathStart == page.npos ? page + '/' + link : page.substr(0, page.rfind('/') + 1) + link;
}

}
