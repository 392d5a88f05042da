#include "community/social/login_clients.hpp"

#include <gmock/gmock.h>

TEST(AProfileOfTheFriendsNetwork, LeavesOutWhatItsAnswerLacks) {
    const User whole = FBLogin::ReadUser(R"({"id":17,"name":"Ada C","first_name":"Ada","last_name":"C",
        "picture":{"data":{"url":"https://example.com/ada.png"}}})");
    EXPECT_EQ(whole.socialProfileId, "17");
    EXPECT_EQ(whole.firstName, "Ada");
    EXPECT_EQ(whole.pictureURL, "https://example.com/ada.png");

    for (const char* answer : {"{}", R"({"picture":"ada.png"})", R"({"picture":{}})", R"({"picture":{"data":[]}})",
                               R"({"first_name":null,"picture":{"data":{"url":null}}})"}) {
        const User user = FBLogin::ReadUser(answer);
        EXPECT_EQ(user.socialProfileId + user.userName, "") << answer;
        EXPECT_FALSE(user.pictureURL || user.firstName || user.lastName || user.gender || user.locale) << answer;
    }
}
