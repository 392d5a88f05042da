#include "engine/core/log.hpp"

#include "journal.hpp"

using namespace engine;

TEST(Log, ShowsNoSecrets) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"userId":"u1","pin":123456,"token":"ab.cd"})", R"({"userId":"u1","pin":***,"token":"***"})"},
        {R"("{\"_currentPin\":\"0042\",\"name\":\"x\"}")", R"("{\"_currentPin\":\"***\",\"name\":\"x\"}")"},
        {"Authorization: Bearer ab.cd-e", "Authorization: Bearer ***"},
        {"GET /x?USER_PIN=12&a=b", "GET /x?USER_PIN=***&a=b"},
        {"pin:", "pin:"},
        {"spin: 5, the token is missing, pinned", "spin: 5, the token is missing, pinned"},
    };
    for (const auto& [text, shown] : cases) EXPECT_EQ(WithoutSecrets(text), shown);
}

// A server can answer with a text of many megabytes. Wherever the log cuts it, the beginning of a PIN stays hidden.
TEST(Log, CutsLongTextsWithoutShowingAPartOfASecret) {
    const std::string pins(R"("pin":"1234567","name":"x",)");
    for (std::size_t shift = 0; shift < pins.size(); ++shift) {
        std::string text(shift, ' ');
        while (text.size() < 100'000) text += pins;
        const LogCapture log;
        LogError(text);
        EXPECT_LT(log.Text().size(), 50'000);
        EXPECT_EQ(log.Text().find('1'), std::string::npos) << shift;
    }
}
