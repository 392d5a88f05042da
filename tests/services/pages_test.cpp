#include <gmock/gmock.h>

#include "engine/platform/device_info.hpp"
#include "engine/platform/html.hpp"
#include "engine/platform/local_apps.hpp"
#include "foundation/language_helper.hpp"
#include "scratch.hpp"
#include "services/pages/cross_promotion.hpp"

using engine::HtmlBlock, engine::HtmlPage;

TEST(AWebPage, IsReadAsHeadingsParagraphsLinksAndPictures) {
    using enum HtmlBlock::Kinds;
    const std::pair<std::string, std::vector<HtmlBlock>> cases[] = {
        {"<title>No</title><H1>A &amp; B</H1><h3>C</h3><p>one\n <b>two</b> &#228;&nope;",
         {{Title, "A & B"}, {Heading, "C"}, {Paragraph, "one two ä&nope;"}}},
        {"<p>See <a href='/x?a=1&amp;b'>this</a>.</p>", {{Paragraph, "See this."}, {Link, "this", "/x?a=1&b"}}},
        {R"(<p> <a href="y">only</a> </p><img alt="" src="z.png">)", {{Link, "only", "y"}, {Picture, "", "z.png"}}},
        {"<script>a('<p>b')</script><!-- <p>c --><p>d<a href=", {{Paragraph, "d"}}},
        {R"({"no":"page"})", {}}};
    for (const auto& [html, blocks] : cases) EXPECT_TRUE(HtmlPage::Parse(html).Blocks == blocks) << html;
}

TEST(AWebPage, IsCutWhenItIsHuge) {
    for (const std::string piece : {"<p>x", "word ", "<img src='a'>", "<a href='a'>b</a>"}) {
        std::string html = "<body>";
        while (html.size() < 500'000) html += piece;
        const HtmlPage page = HtmlPage::Parse(html);
        EXPECT_TRUE(page.IsCut) << piece;
        EXPECT_LE(page.Blocks.size(), HtmlPage::MaxBlocks) << piece;
    }
}

TEST(ALink, IsSeenFromItsPage) {
    const std::pair<const char*, const char*> cases[] = {{"c", "https://a.org/b/c"},
                                                         {"/c?d=e:f", "https://a.org/c?d=e:f"},
                                                         {"//b.org/", "https://b.org/"},
                                                         {"?y", "https://a.org/b/x?y"},
                                                         {"game://Close", "game://Close"}};
    for (const auto& [link, address] : cases) EXPECT_EQ(engine::ResolveLink("https://a.org/b/x?q=/", link), address);
    EXPECT_EQ(engine::UnescapeFromUrl("a%3Ab+%zz%4"), "a:b %zz%4");
}

TEST(AnInstalledApp, IsNamedByItsIdAndNeverByAPath) {
    const Scratch home;
    setenv("XDG_DATA_HOME", (home / "").c_str(), 1);
    engine::Files(home / "applications").Write("org.good_1.desktop", "");
    home.Write("outside.desktop", "");
    const engine::DeviceInfo device;
    const engine::LocalApps apps(device);
    EXPECT_TRUE(apps.IsInstalled("org.good_1"));
    for (const char* id : {"org.missing", "../outside", ""}) EXPECT_FALSE(apps.IsInstalled(id)) << id;
    unsetenv("XDG_DATA_HOME");
}

TEST(TheGamesPage, LearnsTheGameInThePublishersTerms) {
    EXPECT_EQ(
        (Quillop::Modules::CrossPromotionGameData{128, 2000000005, 0, "de", "android", "google"}.ToJsonString()),
        R"({"pure_game":128,"customReward":"0","lang":"de","os":"android","store":"google","userId":2000000005})");
    const std::pair<const char*, const char*> codes[] = {{"de", "DE"}, {"pt", "BR"}, {"xx", "EN"}};
    for (const auto& [language, code] : codes) EXPECT_EQ(QuillopLanguageHelper::GetLanguageCode(language), code);
}
