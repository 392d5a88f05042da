#pragma once
#include "engine/core/scenes.hpp"
#include "engine/ui/show_hide.hpp"
#include "local_game_services.hpp"
#include "social_networks.hpp"

namespace engine {

class Input;
class Preferences;

// A person who can sign in at a stand-in for a social network.
struct LocalPerson {
    std::string FirstName, LastName, Picture;
    std::string Id = {};  // given at the first sign-in
    DESCRIBE(LocalPerson, (FirstName, LastName, Picture, Id))
};

// Asks who signs in, and offers the ways in which that can go wrong. It removes itself after the choice.
class LocalNetworkSheet : public Component {
public:
    enum class Choice { Person, Cancel, Fail };
    void Construct(const Input& input) { _input = &input; }
    Event<Choice, LocalPerson> OnChosen;

private:
    void OnStart() override { _sheet->Show(); }
    void OnFrame(float) override;
    void ChooseFirst() { choose(Choice::Person, _first); }
    void ChooseSecond() { choose(Choice::Person, _second); }
    void Cancel() { choose(Choice::Cancel, {}); }
    void Fail() { choose(Choice::Fail, _first); }
    void Remove() { Owner().Destroy(); }
    void choose(Choice choice, const LocalPerson& person);

    Ref<ShowHide> _sheet;
    LocalPerson _first, _second;
    const Input* _input = nullptr;
    DESCRIBE(LocalNetworkSheet, (_sheet, _first, _second, ChooseFirst, ChooseSecond, Cancel, Fail, Remove))
};

// The common part of the two stand-ins. The device remembers who is signed in. The people's ids are random and lie in
// the cloud folder, because the game's server gives an account to anybody who names the id that is linked to it.
class LocalNetwork : public StandIn {
protected:
    using Choice = LocalNetworkSheet::Choice;

    // The name is also that of the sheet's template.
    LocalNetwork(std::string name, const CloudFolder& cloud, Preferences& preferences, World& world)
        : _name(std::move(name)), _cloud(cloud.Path), _preferences(preferences), _world(world) {}

    void ask(Callback<Choice> whenDone);  // a person who was chosen is signed in before the callback comes
    std::optional<LocalPerson> signedIn() const;
    void signOut();

private:
    void signIn(LocalPerson person);

    const std::string _name;
    const std::filesystem::path _cloud;
    Preferences& _preferences;
    World& _world;
};

// If the player chooses "Fail", the log-in succeeds, but the query for the profile fails.
class LocalFriendsNetwork : public FriendsNetwork, public LocalNetwork {
public:
    LocalFriendsNetwork(const CloudFolder& cloud, Preferences& preferences, World& world)
        : LocalNetwork("LocalFriendsNetwork", cloud, preferences, world) {}

    using Hooks::Initialize;
    bool IsInitialized() const override { return _isInitialized; }
    void Initialize(Callback<> whenDone, Callback<> onGameHidden) override;
    void ActivateApp() override { LogInfo("the friends network counts a start of the game"); }
    bool IsLoggedIn() const override { return _failsNextQuery || signedIn(); }
    std::string AccessToken() const override { return IsLoggedIn() ? "local-access-token" : ""; }
    void LogIn(const std::vector<std::string>& permissions, Callback<> whenDone) override;
    void LogOut() override { signOut(); }
    void Get(const std::string& query, Callback<Answer> whenDone) override;

private:
    bool _isInitialized = false;
    bool _failsNextQuery = false;
};

class LocalMailNetwork : public MailNetwork, public LocalNetwork {
public:
    LocalMailNetwork(const CloudFolder& cloud, Preferences& preferences, World& world)
        : LocalNetwork("LocalMailNetwork", cloud, preferences, world) {}

    void SignIn(Callback<Result> whenDone) override;
    void SignInSilently(Callback<Result> whenDone) override;
    void SignOut() override { signOut(); }
    void Disconnect() override { signOut(); }

private:
    Result currentUser() const;
};

}
