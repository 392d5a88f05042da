#include "local_networks.hpp"

#include "engine/core/input.hpp"
#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/preferences.hpp"
#include "engine/records/record_members.hpp"

namespace engine {

void LocalNetworkSheet::OnFrame(float) {
    if (_input->WasReleased(Key::Escape)) Cancel();
}

void LocalNetworkSheet::choose(Choice choice, const LocalPerson& person) {
    if (!_sheet->IsVisible()) return;
    _sheet->Hide();
    OnChosen(choice, person);
}

void LocalNetwork::ask(Callback<Choice> whenDone) {
    signOut();
    auto& sheet = Template<LocalNetworkSheet>{_name}.Create(Scenes::Overlay(_world));
    sheet.OnChosen.Add([this, whenDone](Choice choice, const LocalPerson& person) {
        if (choice == Choice::Person && !Guard(typeid(*this), [&] { signIn(person); })) choice = Choice::Fail;
        later([=] { whenDone(choice); });
    });
}

void LocalNetwork::signIn(LocalPerson person) {
    const Files ids(_cloud / "networks");
    const std::string file = _name + '-' + person.FirstName;
    if (!ids.Has(file)) ids.Write(file, ToHex(RandomBytes(16)));
    person.Id = ids.Read(file);
    _preferences.SetText(_name, Secrets(_cloud).Protect(ToJson(person)));
    _preferences.Flush();
}

std::optional<LocalPerson> LocalNetwork::signedIn() const try {
    if (!_preferences.Has(_name)) return std::nullopt;
    return FromJson<LocalPerson>(Secrets(_cloud).Reveal(_preferences.GetText(_name)));
} catch (const std::runtime_error&) {
    return std::nullopt;  // this sign-in was sealed for another cloud folder
}

void LocalNetwork::signOut() { _preferences.Delete(_name); }

void LocalFriendsNetwork::Initialize(Callback<> whenDone, Callback<>) {
    later([this, whenDone] {
        _isInitialized = true;
        whenDone();
    });
}

void LocalFriendsNetwork::LogIn(const std::vector<std::string>&, Callback<> whenDone) {
    ask([this, whenDone](Choice choice) {
        _failsNextQuery = choice == Choice::Fail;
        whenDone();
    });
}

static std::string friendsProfileOf(const LocalPerson& person) {
    return R"({"id":)" + ToJson(person.Id) + R"(,"name":)" + ToJson(person.FirstName + ' ' + person.LastName) +
           R"(,"first_name":)" + ToJson(person.FirstName) + R"(,"last_name":)" + ToJson(person.LastName) +
           R"(,"locale":"en_GB","picture":{"data":{"url":)" + ToJson(person.Picture) + "}}}";
}

void LocalFriendsNetwork::Get(const std::string& query, Callback<Answer> whenDone) {
    const std::optional<LocalPerson> person = signedIn();
    Answer answer;
    if (std::exchange(_failsNextQuery, false)) answer.Error = "The service is not available.";
    else if (!person || !query.starts_with("me?access_token=" + AccessToken() + '&')) answer.Error = "Access denied.";
    else answer.Json = friendsProfileOf(*person);
    later([=] { whenDone(answer); });
}

void LocalMailNetwork::SignIn(Callback<Result> whenDone) {
    ask([this, whenDone](Choice choice) {
        if (choice == Choice::Person) whenDone(currentUser());
        else if (choice == Choice::Cancel) whenDone({Result::Cancelled});
        else whenDone({.Status = "NetworkError", .Message = "The service is not available."});
    });
}

void LocalMailNetwork::SignInSilently(Callback<Result> whenDone) {
    later([this, whenDone] { whenDone(currentUser()); });
}

MailNetwork::Result LocalMailNetwork::currentUser() const {
    const std::optional<LocalPerson> person = signedIn();
    if (!Configuration) return {.Status = "DeveloperError", .Message = "The sign-in is not configured."};
    if (!person) return {.Status = "InvalidAccount", .Message = "Nobody is signed in."};
    const auto& [first, last, picture, id] = *person;
    return {Result::SignedIn, {id, first + ' ' + last, first, last, first + "@example.com", picture, "local-id-token"}};
}

}
