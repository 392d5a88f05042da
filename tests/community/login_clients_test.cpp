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

namespace {

using Result = engine::MailNetwork::Result;

struct ScriptedMailNetwork : engine::MailNetwork {
    explicit ScriptedMailNetwork(const Result& next) : _next(next) { Configuration = Settings(); }

    void SignIn(engine::Callback<Result> whenDone) override { whenDone(_next); }
    void SignInSilently(engine::Callback<Result> whenDone) override { whenDone(_next); }
    void SignOut() override {}
    void Disconnect() override {}

private:
    Result _next;
};

}

TEST(TheMailProvidersSignIn, EndsInAUserOrInTheReasonWhyThereIsNone) {
    const std::pair<Result, std::string> cases[] = {
        {{Result::SignedIn, {"17", "Ada C", "Ada", "C", "ada@example.com", "", "token"}}, "17 Ada C"},
        {{Result::Cancelled}, "Error USER_CANCELD_LOGIN -  - "},
        {{.Status = "DeveloperError", .Message = "no client"}, "Error HTTPError - DeveloperError no client - "},
        {{.Message = "no line"}, "Error NetworkError - no line - "},
    };
    for (const auto& [result, outcome] : cases) {
        ScriptedMailNetwork network(result);
        GoogleLogin login(network, SocialNetworkSettings());
        std::string told;
        const auto onUser = [&](const User& user) { told += user.socialProfileId + ' ' + user.userName; };
        const auto onError = [&](const LoginError& error) { told += error.ToString(); };
        login.SignIn(onUser, onError);
        EXPECT_EQ(told, outcome);
        login.SilentSignIn(onUser, onError);
        EXPECT_EQ(told, outcome + outcome);
    }
}
