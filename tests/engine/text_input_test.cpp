#include "engine/ui/text_input.hpp"

#include "hand_fixture.hpp"

using namespace engine;

class Writing : public HandTest {
protected:
    Writing() {
        Show(
            R"({ "name": "Field", "Rect": [100, 100, 400, 100], "TextInput": { "Line": "#Line", "Placeholder": "#Hint" },
                  "Mask": {}, "children": [ { "name": "Hint" }, { "name": "Line", "Label": { "Style": "plain" } } ] })");
        Tap("Field");
    }
    TextInput& field() { return Get<TextInput>("Field"); }

    // Each word of the script is the name of a key to press, or else a text to type. A + before a key holds it down for
    // the rest of the script.
    void write(const std::string& script) {
        std::istringstream words(script);
        for (std::string word; words >> word;) {
            const std::optional<Key> key = KeyNamed(word.substr(word.starts_with('+')));
            if (key) _input.SetKey(*key, true);
            else _input.Type(word == "_" ? " " : word);
            if (key && !word.starts_with('+')) _input.SetKey(*key, false);
            Pass(2);
        }
        for (const Key key : {Key::Shift, Key::Control}) _input.SetKey(key, false);
        Pass();
    }
};

TEST_F(Writing, KeysEditWholeCharacters) {
    const std::pair<const char*, const char*> cases[] = {{"größe Backspace Backspace", "grö"},
                                                         {"añb Left Left € Delete", "a€b"},
                                                         {"bc Home Backspace Left a End Delete Right d", "abcd"},
                                                         {"abcd Left +Shift Left Left x", "axd"},
                                                         {"abcd +Control A Delete", ""},
                                                         {"abcd +Shift Left Left +Control C Delete V V", "abcdcd"},
                                                         {"old _ mill _ +Control Backspace", "old "},
                                                         {"a\x01\xff"
                                                          "b",
                                                          "a\uFFFDb"}};
    for (const auto& [script, text] : cases) {
        field().SetText("");
        write(script);
        EXPECT_EQ(field().Text(), text) << script;
        EXPECT_EQ(Find("Hint").IsActive(), field().Text().empty());
    }
}

TEST_F(Writing, TheLimitCountsCharactersAndHiddenTextIsNeverShown) {
    field().Limit = 4;
    field().IsHidden = true;
    Note(field().OnChanged, "");
    write("äöü Home 123 x");
    field().SetText("éééééé");
    EXPECT_EQ(_journal.Read(), "äöü 1äöü éééé");
    EXPECT_EQ(Get<Label>("Line").Text, "••••");
}

TEST_F(Writing, AHeldKeyRepeatsAfterAPause) {
    write("abcdefghij");
    _input.SetKey(Key::Backspace, true);
    Pass(20);
    EXPECT_EQ(field().Text(), "abcdefghi");
    Pass(40);
    EXPECT_EQ(field().Text(), "");
}

TEST_F(Writing, TheFingerPlacesTheCaretAndSelects) {
    write("0000000000");  // each character is 23.2 units wide
    Pass(30);
    Tap("Field", {-200 + 48, 0});
    write("a");
    EXPECT_EQ(field().Text(), "00a00000000");
    Press("Field", {-199, 0});
    Slide({46, 0});
    Lift();
    write("b");
    EXPECT_EQ(field().Text(), "ba00000000");
}

TEST_F(Writing, TheCaretStaysInSightOfALongText) {
    for (const char* script : {"a-text-that-is-much-longer-than-its-field", "Home", "End"}) {
        write(script);
        const float caret = Find("Caret").Position().x / Pixels;
        EXPECT_NEAR(caret, script == std::string("Home") ? 102 : 498, 1) << script;
    }
}

TEST_F(Writing, OnlyEnterSubmitsAndWithoutTheFocusNothingIsWritten) {
    Note(field().OnSubmitted, "sent:");
    const std::function<void()> ways[] = {[&] { write("Escape"); }, [&] { Tap("Canvas"); },
                                          [&] {
                                              Find("Field").SetActive(false);
                                              Find("Field").SetActive(true);
                                          },
                                          [&] { write("Enter"); }};
    for (const auto& leave : ways) {
        Pass(30);
        Tap("Field");
        write("a");
        leave();
        write("x");
        EXPECT_FALSE(field().HasFocus());
    }
    EXPECT_EQ(_journal.Read(), "sent:aaaa");
}
