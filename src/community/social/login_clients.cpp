/*
 * Signs the player in at Facebook or Google and turns the different answers into one User or
 * LoginError. Facebook needs two steps, a login and then a profile request whose JSON is parsed
 * here, while Google's sign-in result already holds the profile. In each client the visible and
 * the silent way end in one shared function, getUser or handleAuthenticationFinished, so both ways
 * deliver the same kind of result.
 */
#include "login_clients.hpp"

#include <functional>

#include "engine/records/json.hpp"
#include "foundation/text_tools.hpp"

// ReadUser looks up these names in the answer, so a change here needs a matching change there. The
// picture's address is nested in it as picture, data, url.
static constexpr auto profileFields = "id,name,gender,locale,first_name,last_name,picture.width(256).height(256)";
static constexpr auto userRequestString = "me?access_token={0}&fields={1}";

void FBLogin::Initialize() {
    // Passes itself as the callback: the first call starts the initialization, and the call after
    // it finds the network ready and activates the app. Later calls only activate.
    if (_network.IsInitialized()) _network.ActivateApp();
    else _network.Initialize({this, &FBLogin::Initialize}, [] { engine::LogInfo("FBLogin FB Init Error"); });
}

void FBLogin::SignIn(OnUser onSuccess, OnError onError) {
    // The login can end after this object is gone, so the callback holds a Ref and tests it before
    // using any member.
    _network.LogIn({"email", "public_profile", "user_friends"}, [self = engine::Ref(this), onSuccess, onError] {
        if (!self) return;
        // The outcome is read from the login state alone, so each end without a login is reported
        // as USER_CANCELD_LOGIN.
        if (self->_network.IsLoggedIn()) self->getUser(onSuccess, onError);
        else onError({.type = LoginError::ErrorType::USER_CANCELD_LOGIN});
    });
}

void FBLogin::SilentSignIn(OnUser onSuccess, OnError onError) {
    // Relies on a login that the network still holds. Without one, onError is called before this
    // method returns.
    if (_network.IsLoggedIn()) getUser(onSuccess, onError);
    else onError({.type = LoginError::ErrorType::USER_CANCELD_LOGIN});
}

// The id of the profile must not be logged, because it gives access to the linked account.
void FBLogin::getUser(OnUser onSuccess, OnError onError) {
    // Read once, so that the user gets the same token with which the profile was requested.
    const std::string token = _network.AccessToken();
    // The empty argument stands where the token would be, which keeps the token out of the log.
    engine::LogInfo("FBLogin Get User " + Format(userRequestString, "", profileFields));
    _network.Get(Format(userRequestString, token, profileFields), [=](const engine::FriendsNetwork::Answer& answer) {
        if (!answer.Error.empty()) return onError({answer.Error});
        // Only the parsing is inside the try block. An exception from onSuccess is not caught
        // here, so it cannot cause a call of onError as well.
        User user;
        try {
            user = ReadUser(answer.Json);
        } catch (const engine::JsonError& error) {
            return onError({error.what()});
        }
        engine::LogInfo(
            Format("Facebook Login response values: name {0} | firstName {1} | lastName {2} | "
                   "pictureURL {3} | gender {4} | locale {5}",
                   user.userName, user.firstName.value_or(""), user.lastName.value_or(""), user.pictureURL.value_or(""),
                   user.gender.value_or(""), user.locale.value_or("")));
        user.token = token;
        onSuccess(user);
    });
}

// Follows the path one name at a time. With picture, data, url, the profile
// {"picture":{"data":{"url":"x"}}} gives x, while {"picture":null} gives nullopt.
static std::optional<std::string> profileValue(const engine::Json& profile, std::initializer_list<const char*> path) {
    const engine::Json* value = &profile;
    for (const char* name : path) {
        // Only an object can be searched, so a text or number in the middle of the path ends the
        // walk. The null test below must come before the next round, which dereferences value.
        value = value->Kind == engine::Json::Object ? value->Find(name) : nullptr;
        if (!value || value->Kind == engine::Json::Null) return std::nullopt;
    }
    return value->Text;
}

User FBLogin::ReadUser(const std::string& profileJson) {
    const engine::Json profile = engine::Json::Parse(profileJson);
    // A missing id or name becomes an empty string, while the optional fields stay unset, so a
    // caller can tell a missing value from an empty one. The initializers must follow the order of
    // the fields in User.
    return {.socialContext = "FB",
            .socialProfileId = profileValue(profile, {"id"}).value_or(""),
            .userName = profileValue(profile, {"name"}).value_or(""),
            .firstName = profileValue(profile, {"first_name"}),
            .lastName = profileValue(profile, {"last_name"}),
            .pictureURL = profileValue(profile, {"picture", "data", "url"}),
            .gender = profileValue(profile, {"gender"}),
            .locale = profileValue(profile, {"locale"})};
}

GoogleLogin::GoogleLogin(engine::MailNetwork& network, const SocialNetworkSettings& settings) : _network(network) {
    // A configuration that is already there wins, and the settings are then ignored. The requested
    // email and id token are the ones that handleAuthenticationFinished copies into the user.
    if (network.Configuration) return;
    network.Configuration = {.WebClientId = settings.webClientId,
                             .RequestAuthCode = true,
                             .RequestEmail = true,
                             .RequestIdToken = true,
                             .RequestProfile = true};
}

void GoogleLogin::SignIn(OnUser onSuccess, OnError onError) {
    engine::LogInfo("SOCIAL GoogleLogin - SignIn");
    // The bound function is static and gets copies of both callbacks, so the answer does not
    // depend on this object still existing.
    _network.SignIn(std::bind_front(&handleAuthenticationFinished, onSuccess, onError));
}

void GoogleLogin::SilentSignIn(OnUser onSuccess, OnError onError) {
    engine::LogInfo("GoogleLogin - SignIn Silently");
    _network.SignInSilently(std::bind_front(&handleAuthenticationFinished, onSuccess, onError));
}

void GoogleLogin::SignOut() {
    engine::LogInfo("GoogleLogin - SignOut");
    _network.SignOut();
}

void GoogleLogin::Disconnect() {
    engine::LogInfo("GoogleLogin - Disconnect");
    _network.Disconnect();
}

// Calls exactly one callback for each result. A failure is sorted by its status: without one it is
// a NetworkError, otherwise an HTTPError with the status in front, so status 500 and message Busy
// give "500 Busy".
void GoogleLogin::handleAuthenticationFinished(OnUser onSuccess, OnError onError,
                                               const engine::MailNetwork::Result& result) {
    using Result = engine::MailNetwork::Result;
    using enum LoginError::ErrorType;
    if (result.Kind == Result::Cancelled) {
        engine::LogInfo("GoogleLogin - Canceled");
        onError({.type = USER_CANCELD_LOGIN});
    } else if (result.Kind == Result::Failed && result.Status.empty()) {
        engine::LogInfo("GoogleLogin - Exception - " + result.Message);
        onError({.message = result.Message, .type = NetworkError});
    } else if (result.Kind == Result::Failed) {
        engine::LogInfo(Format("GoogleLogin - Error - {0} - {1}", result.Status, result.Message));
        onError({.message = result.Status + ' ' + result.Message, .type = HTTPError});
    } else {
        const engine::MailNetwork::Profile& profile = result.User;
        engine::LogInfo("GoogleLogin - User - " + profile.DisplayName);
        // The link, gender and locale are fixed texts and not data from the profile.
        onSuccess({.socialContext = "Google",
                   .socialProfileId = profile.UserId,
                   .userName = profile.DisplayName,
                   .firstName = profile.GivenName,
                   .lastName = profile.FamilyName,
                   .email = profile.Email,
                   .profileLink = "www1",
                   .pictureURL = profile.ImageUrl,
                   .gender = "?",
                   .locale = "",
                   .token = profile.IdToken});
    }
}
