#include "engine/core/log.hpp"

#include <gtest/gtest.h>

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
