#include <gmock/gmock.h>

#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/setup.hpp"
#include "engine/ui/label.hpp"

using namespace engine;
using testing::ElementsAre;

class Texts : public testing::Test {
protected:
    Texts() {
        engine::Register(_design);
        _design.Add(R"([
            { "name": "Lato", "Font": { "File": "/usr/share/fonts/truetype/lato/Lato-Black.ttf" } },
            { "name": "Lemonada", "Font": { "File": "/usr/share/fonts/opentype/lemonada/Lemonada-Bold.otf",
                                            "Fallback": "Lato" } },
            { "name": "Markup", "TextMarkup": { "Colours": { "red": "#FF0000" }, "Icons": { "33": "icons/key" } } },
            { "name": "Label", "Label": { "Style": { "Font": "Lemonada", "Size": 50, "Markup": "Markup" } } } ])",
                    "fonts");
    }

    Label& make(const std::string& text) {
        Label& label = *_world.Make("Label", _world.Root()).Get<Label>();
        label.Text = text;
        return label;
    }
    // The lines that fit, with | between them.
    std::string lines(const std::string& text, bool isWrapped, glm::vec2 room, float* scale = nullptr) {
        TextStyle style = make("").Style;
        style.IsWrapped = isWrapped;
        TextLayout layout(_letters, text, style);
        layout.Fit(room);
        if (scale) *scale = layout.Scale();
        std::string lines;
        for (const TextLayout::Line& line : layout.Lines()) {
            if (&line != &layout.Lines()[0]) lines += '|';
            for (std::size_t i = line.First; i < line.Last; ++i) lines += char(layout.Signs()[i].Character);
        }
        return lines;
    }

    Design _design;
    World _world{_design, [](Container& context) {
                     context.Single<PictureDecoder>();
                     context.Single<Screen>();
                     engine::Bind(context);
                 }};
    Letters& _letters = _world.Root().Context().Get<Letters>();
};

TEST_F(Texts, BreakWhereTheyMust) {
    const float word = make("Mill town").PreferredSize(INFINITY).x;
    const struct {
        std::string Text;
        float Width;
        std::string Lines;
    } cases[] = {{"Mill town", word, "Mill town"},   {"Mill town Mill town", word, "Mill town|Mill town"},
                 {"Mill\ntown", word, "Mill|town"},  {"Mill town ", word, "Mill town "},
                 {"Mill towns", word, "Mill|towns"}, {"", word, ""}};
    for (const auto& [text, width, expected] : cases) EXPECT_EQ(lines(text, true, {width - 0.01f, 1000}), expected);
    const std::string broken = lines("Bridgewatertown", true, {word, 1000});
    EXPECT_EQ(std::ranges::count(broken, '|'), 1) << "a word that is longer than a line is broken: " << broken;
}

TEST_F(Texts, DoNotEndWithALineOfOneWord) {
    const float width = make("one two six").PreferredSize(INFINITY).x;
    for (const auto& [text, expected] :
         std::map<std::string, std::string>{{"one two six ten", "one two|six ten"},
                                            {"one two six ten a", "one two six|ten a"},
                                            {"onetwo six ten", "onetwo six|ten"},
                                            {"one two six\nten", "one two six|ten"},
                                            {"one two six tententen", "one two six|tententen"}})
        EXPECT_EQ(lines(text, true, {width, 1000}), expected);
}

TEST_F(Texts, BecomeSmallerBeforeTheyBreak) {
    const float width = make("Upgrade now").PreferredSize(INFINITY).x;
    float scale = 0;
    EXPECT_EQ(lines("Upgrade now", false, {width, 50}, &scale), "Upgrade now");
    EXPECT_FLOAT_EQ(scale, 1);
    EXPECT_EQ(lines("Upgrade now", false, {width * 0.86f, 50}, &scale), "Upgrade now");
    EXPECT_FLOAT_EQ(scale, 0.85f);
    EXPECT_EQ(lines("Upgrade now", false, {width * 0.7f, 50}, &scale), "Upgrade|now");
    EXPECT_FLOAT_EQ(scale, 0.8f);
    EXPECT_EQ(lines("Upgrade now", true, {width * 0.7f, 200}, &scale), "Upgrade|now");
    EXPECT_FLOAT_EQ(scale, 1);
    EXPECT_EQ(lines("Woodcutter", false, {make("Woodcutter").PreferredSize(INFINITY).x * 0.66f, 50}), "Woodcutter");
}

TEST_F(Texts, UnderstandMarkupOnlyWhereTheStyleHasOne) {
    const TextStyle style = make("").Style;
    const auto signs =
        TextLayout(_letters, "a<color=red>b<color=#00FF00>c</color>d</color>e <sprite=33> <3 <x>", style).Signs();
    std::string text, colours;
    for (const TextLayout::Sign& sign : signs) {
        text += sign.Icon.Name.empty() ? char(sign.Character) : '*';
        colours += !sign.Fill ? '-' : sign.Fill->r > 0 ? 'r' : 'g';
    }
    EXPECT_EQ(text, "abcde * <3 <x>");
    EXPECT_EQ(colours, "-rgr----------");

    TextStyle plain = style;
    plain.Markup = {};
    EXPECT_EQ(TextLayout(_letters, "<sprite=33>", plain).Signs().size(), 11u);
}

TEST_F(Texts, TakeMissingLettersFromAnotherFont) {
    std::string fonts;
    for (const Letter& letter : _letters.Write(*make("").Style.Font, "Яr → ok"))
        fonts += letter.From->Name.substr(0, 2) + (letter.Glyph ? " " : "? ");
    EXPECT_EQ(fonts, "La Le Le La Le Le Le ");
}

TEST_F(Texts, TellWhereThePenStands) {
    Label& label = make("Größe\nzwei");
    const glm::vec2 size{400, 200};
    label.Align = Align::Centre;
    std::vector<std::size_t> found;
    for (const std::size_t byte : {0, 2, 4, 7, 8, 12}) found.push_back(label.ByteAt(label.PenAt(byte, size), size));
    EXPECT_THAT(found, ElementsAre(0, 2, 4, 7, 8, 12));
    EXPECT_GT(label.PenAt(7, size).y, label.PenAt(8, size).y);
    EXPECT_EQ(label.ByteAt({-100, 500}, size), 0u);
    EXPECT_EQ(label.ByteAt({500, -100}, size), 12u);
}
