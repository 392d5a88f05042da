/*
 * Checks that translations stay complete and that texts come out as a player meets them. The first
 * tests run the checker over the shipped files and over deliberately faulty ones. The Translations
 * tests build a Localizer again and again over the same files and preferences, so that each new
 * one stands for a later start of the game. The ViewsTest cases cover labels on screen and the
 * check of text ids in design data.
 */
#include "engine/design/design.hpp"
#include "engine/records/preferences.hpp"
#include "shell/texts/chosen_language.hpp"
#include "shell/texts/setup.hpp"
#include "shell/views/common_popups.hpp"
#include "views_fixture.hpp"

using namespace testing;

TEST(ShippedTexts, HaveTheSameIdsAndPlaceholdersInEveryLanguage) {
    EXPECT_THAT(shell::texts::Check("design/texts"), IsEmpty());
    const Texts english = ReadTexts("design/texts/en");
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<Advice>>(
        [&](auto advice) { EXPECT_TRUE(english.contains(std::string("advisor.") + advice.name)) << advice.name; });
}

TEST(TextsOfALanguage, AreComparedWithTheEnglishOnes) {
    const Scratch scratch;
    // "sound" only has its placeholders in another order, which is no mistake. Four others are
    // mistakes: "missing" is absent from fr, "extra" from en, "lost" drops {0} and "other" has {1}
    // for {0}. The pl file is not valid JSON and gives one finding with its path, not one for each
    // text.
    scratch.Write("en/a.json", R"({ "sound": "{0} of {1}", "lost": "{0}", "other": "{0}", "missing": "" })");
    scratch.Write("fr/a.json", R"({ "sound": "{1} : {0}", "lost": "", "other": "{1}", "extra": "" })");
    scratch.Write("pl/a.json", R"({ "sound" })");
    const auto tells = [](const char* place, const char* mistake) {
        return AllOf(HasSubstr(place), HasSubstr(mistake));
    };
    EXPECT_THAT(shell::texts::Check(scratch / ""),
                UnorderedElementsAre(tells("fr", R"(lacks "missing")"), tells("en", R"(lacks "extra")"),
                                     tells("fr", R"("lost")"), tells("fr", R"("other")"), HasSubstr("pl/a.json: ")));
}

class Translations : public Test {
protected:
    // Each call builds a new Localizer, so what an earlier one was told must come back from the
    // stored files and preferences.
    Localizer Start(const std::string& deviceLanguage) {
        _device.Language = deviceLanguage;
        return {_bundled, _files, _preferences, _device};
    }

    Scratch _scratch;
    engine::Files _files{_scratch / "data"};
    engine::Preferences _preferences{_files};
    engine::DeviceInfo _device;
    BundledTexts _bundled{
        {{"en", {{"mill", "Mill"}, {"well", "Well"}, {"number.point", "."}, {"number.magnitudes", "K M B T"}}},
         {"de",
          {{"mill", "Mühle"},
           {"number.point", ","},
           {"number.magnitudes", "\u00a0Tsd \u00a0Mio \u00a0Mrd \u00a0Bio"}}}}};
};

TEST_F(Translations, FollowTheDeviceUntilThePlayerChooses) {
    EXPECT_EQ(Start("fr").Localize("mill"), "Mill");
    EXPECT_EQ(Start("de").Localize(" mill "), "Mühle");
    EXPECT_EQ(Start("de").Localize("well"), "Well");
    EXPECT_EQ(Start("de").Localize("farm"), "translation not found for farm");
    Start("de").Choose("en");
    EXPECT_EQ(Start("de").Localize("mill"), "Mill");
}

TEST_F(Translations, LeadTheLanguageOfAmountsAndOfWhatTheDeviceShows) {
    Localizer localizer = Start("en");
    const ChosenLanguage follower(localizer, _device);
    for (const auto& [language, million, billion] :
         {std::tuple("de", "1,84\u00a0Mio", "1,84\u00a0Mrd"), std::tuple("en", "1.84M", "1.84B")}) {
        localizer.Choose(language);
        EXPECT_EQ(_device.Language, language);
        // Rounding would give 1.85, so the expected 1.84 shows that further digits are cut off.
        // The German marks begin with a no-break space that belongs to them; only plain spaces
        // separate one mark from the next.
        EXPECT_EQ(AmountText(1.849e6), million);
        EXPECT_EQ(AmountText(1.849e9), billion);
    }
}

TEST_F(Translations, KeepTheLastSoundDownloadForOfflineStarts) {
    Localizer localizer = Start("de");
    localizer.TakeDownload("de", R"({ "mill": "Windmühle" })");
    // None of these replaces the good download: nothing at all, no JSON, no object, and a value
    // that is not a string. The one for "en" is dropped too, because "de" is in use.
    for (const char* bad : {"", "<html>", "[]", R"({ "mill": 3 })"}) localizer.TakeDownload("de", bad);
    localizer.TakeDownload("en", R"({ "mill": "Too late" })");
    EXPECT_EQ(localizer.Localize("mill"), "Windmühle");
    EXPECT_EQ(Start("de").Localize("mill"), "Windmühle");
    EXPECT_EQ(Start("en").Localize("mill"), "Mill");
    // The first line names the language and the texts follow as JSON. Cut off in the middle they
    // cannot be read, so the bundled "Mühle" shows again.
    _files.Write("translationData.txt", "de\n{ \"mill\": \"Wind");
    EXPECT_EQ(Start("de").Localize("mill"), "Mühle");
}

TEST_F(Translations, FillTheirPlaceholdersAndLeaveTheRest) {
    // A missing or empty parameter shows as X and a surplus one is ignored. "{0:N0}" is no
    // placeholder and stays as written. Values are not filled in turn: with "{1}" for {0} and "b"
    // for {1}, "{0}{1}" becomes "{1}b".
    const std::tuple<std::string, std::vector<std::string>, std::string> cases[] = {
        {"{1} of {0}", {"3", "5"}, "5 of 3"}, {"{0} of {1}", {"3"}, "3 of X"}, {"{0} of {1}", {"3", ""}, "3 of X"},
        {"{0} {2}", {"a", "b", "c"}, "a c"},  {"{0:N0} {", {"3"}, "{0:N0} {"}, {"{0}{1}", {"{1}", "b"}, "{1}b"}};
    for (const auto& [text, parameters, shown] : cases)
        EXPECT_EQ(Start("en").LocalizeWith('=' + text, parameters), shown);
}

TEST_F(Translations, OfABegunLanguageAreEnglishWhereItHasNone) {
    _scratch.Write("texts/en/a.json", R"({ "language.name": "English", "mill": "Mill", "well": "Well" })");
    _scratch.Write("texts/fr/a.json", R"({ "mill": "Moulin" })");
    _scratch.Write("texts/pl/a.json", R"({ "mill" })");  // a mistake, so it is left out
    std::filesystem::create_directory(_scratch / "texts/it");
    _bundled = BundledTexts::In(_scratch / "texts");
    const Localizer localizer = Start("fr");
    EXPECT_EQ(localizer.Localize("mill") + ' ' + localizer.Localize("well"), "Moulin Well");
    EXPECT_THAT(localizer.Languages(), ElementsAre("en", "fr"));
    // The fr texts have no "language.name", so the language's code stands in for its name.
    EXPECT_EQ(localizer.NameOf("en") + ' ' + localizer.NameOf("fr"), "English fr");
    EXPECT_EQ(Start("pl").Localize("mill"), "Mill");
}

TEST_F(ViewsTest, ALabelAndItsParametersFollowTheLanguage) {
    Show(R"({ "name": "Level", "use": "Words", "text": "common.level" })");
    Get<Localize>("Level").SetParameters(TextId{"menu.shop"});
    EXPECT_EQ(TextOf("Level"), "Level Shop");
    _context.Get<Localizer>().Choose("de");
    EXPECT_EQ(TextOf("Level"), "Stufe Laden");
}

TEST_F(ViewsTest, AnUnknownTextIdIsAMistakeOfTheDesignData) {
    shell::texts::Register(_design, "design/texts");
    _design.Add(R"({ "name": "Go", "use": "RedButton", "text": "exit.laeve" })", "go.json");
    EXPECT_THAT(_design.Check(), ElementsAre(AllOf(HasSubstr("go.json"), HasSubstr("is it exit.leave?"))));
}

TEST_F(Translations, OfALanguageThatIsNotBundledComeFromTheContentService) {
    Localizer first = Start("fr");
    // The language stays wanted although nothing is bundled for it, which is why the download
    // below is accepted.
    EXPECT_EQ(first.WantedLanguage(), "fr");
    first.TakeDownload("fr", R"({ "mill": "Moulin" })");

    const Localizer later = Start("fr");
    EXPECT_EQ(later.Localize("mill"), "Moulin");
    EXPECT_EQ(later.Localize("well"), "Well");
    EXPECT_THAT(later.Languages(), ElementsAre("de", "en", "fr"));
}
