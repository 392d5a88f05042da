/*
 * Finds or creates the account at the start and reports the result by one event. Login tries its
 * sources in turn, and its exits pass through end, which stores the state and raises the event.
 * Accounts are written through BackendUserService and then read from BackendUser. A new account is
 * stored by the handler of the creation request, so Login afterwards only looks whether
 * BackendUser has one.
 */
#include "player_authenticator.hpp"

using namespace engine;

Request<LoginResponse> AuthenticationService::CreateNewAccount() {
    return _backend.CreateAccount("de").Then({this, &AuthenticationService::onAccountCreated},
                                             {this, &AuthenticationService::onCreationFailed});
}

void AuthenticationService::onAccountCreated(const LoginResponse& answer) {
    if (!answer.success) return onCreationFailed({"The server has made none."});
    const std::optional<TokenData> owner = JWTUtil::GetTokenData(answer.token);
    // The id comes from the token, the PIN from the answer. A PIN of 0 counts as missing, and then
    // nothing is stored.
    if (!owner || owner->userId.empty() || answer.pin == 0) return onCreationFailed({"Couldn't parse token data."});
    _stores.SaveUserCredentials({owner->userId, answer.Pin()}, answer.token);
    LogInfo("Account creation succeeded!");
}

void AuthenticationService::onCreationFailed(const RequestError& error) {
    LogError("Creating Account failed: " + error.message);
}

Request<LoginResponse> AuthenticationService::IsUserValid(const Credentials& account) {
    return _backend.Login({account.UserId, account.CurrentPin});
}

bool AuthenticationService::IsRefused(const Request<LoginResponse>& check) {
    // A failure that is no refusal makes both this and IsAccepted false.
    return check->Failure ? check->Failure->IsRefusal() : !check->Answer.success;
}

bool AuthenticationService::IsServerFull(const Request<LoginResponse>& creation) {
    constexpr long tooManyRequests = 429, insufficientStorage = 507;
    const long status = creation->Failure ? creation->Failure->responsCode : 0;
    return status == tooManyRequests || status == insufficientStorage;
}

Routine PlayerAuthenticator::Login() {
    _state = State::Unknown;
    if (checkForLoginWithDifferentAccount()) co_return end(State::LoggedIn);

    if (_stores.TryLoad()) {
        LogInfo("Backend User: " + _user.UserId());
        const auto check = _authentication.IsUserValid(_user.Account());
        co_await check;
        // Only a refusal asks for a new PIN. The account with that PIN is not checked again.
        if (AuthenticationService::IsRefused(check)) co_return end(renewPin() ? State::LoggedIn : State::Refused);
        co_return end(AuthenticationService::IsAccepted(check) ? State::LoggedIn : State::Unknown);
    }

    // Although the account could not be loaded, its id may still be known, and that is enough to
    // renew the PIN.
    if (renewPin()) co_return end(State::LoggedIn);

    if (const std::optional<Credentials> copy = _social.SocialBackendUser) {
        _stores.SaveUserCredentials(*copy);
        LogInfo("Logged in with social backend user: " + copy->UserId);
    } else if (_stores.HasStoredAccount()) {
        // The key that opens the stored account may be found again, so only the player may give that account up.
        co_return end(State::Refused);
    } else {
        LogInfo("Creating new account");
        const auto creation = _authentication.CreateNewAccount();
        co_await creation;
        // Other failures go on to the last line, where the missing account leads to Unknown.
        if (AuthenticationService::IsServerFull(creation)) co_return end(State::ServerFull);
    }
    end(_user.IsInitialized() ? State::LoggedIn : State::Unknown);
}

// The player has chosen this account, so it replaces the copy in the cloud, which is not offered again.
bool PlayerAuthenticator::checkForLoginWithDifferentAccount() {
    if (!_stores.HasPendingSwitch()) return false;
    _social.SocialBackendUser = std::nullopt;
    _stores.AdoptPendingSwitch();
    LogInfo("CheckForLoginWithDifferentAccount | newUserId " + _user.UserId());
    // Requested after the adoption, so that the new account is written to the cloud and not the
    // old one.
    _social.SaveBackendUser = true;
    return true;
}

bool PlayerAuthenticator::renewPin() {
    const std::string userId = _stores.StoredUserId();
    if (!RenewPin || userId.empty()) return false;
    const Credentials account{userId, RenewPin(userId)};
    // An empty PIN means that there is no new one, so the stored account stays untouched.
    if (!account.IsInitialized()) return false;
    _stores.SaveUserCredentials(account);
    // A copy of a different account is not overwritten.
    if (const std::optional<Credentials> copy = _social.SocialBackendUser; copy && copy->UserId == userId)
        _social.SaveBackendUser = true;  // the copy still has the old PIN
    return true;
}

void PlayerAuthenticator::end(State state) {
    // Set before the event, so that its handlers can query the result. ServerFull also raises
    // OnLoginFailed; IsServerFull tells the two apart.
    _state = state;
    if (HasWrongCredentials()) LogError("User not authenticated, stopping login.");
    if (IsLoggedIn()) OnLoginSuccess();
    else if (HasWrongCredentials()) OnWrongCredentials();
    else OnLoginFailed();
}
