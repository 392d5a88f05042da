#pragma once
#include "chat_list.hpp"
#include "shell/views/popups.hpp"

namespace SFL::Settings {
class LeagueDesignSettings;
}
class AuthBackend;
class WonderRepository;

// Shows a player's league, rank and score. If there are none, it shows another set of nodes.
class ProfileLeaguePanel : public engine::Component {
public:
    void Construct(const SFL::Settings::LeagueDesignSettings& designs, const ConfigService& config);
    void Show(const std::optional<MilitaryRank>& standing);

private:
    engine::Ref<engine::Node> _group, _none;
    engine::Ref<engine::Image> _icon, _background;
    engine::Ref<Localize> _name, _rank;
    engine::Ref<engine::Label> _points;
    std::string leagueScoreTextFormat = "{0} <sprite=36>";
    const SFL::Settings::LeagueDesignSettings* _designs = nullptr;
    const ConfigService* _config = nullptr;
    DESCRIBE(ProfileLeaguePanel, (_group, _none, _icon, _background, _name, _rank, _points, leagueScoreTextFormat))
};

// Shows the wonder's grade, and a player's rank and donations in the current season. If there are none, it shows
// another set of nodes.
class ProfileWonderPanel : public engine::Component {
public:
    void Construct(WonderRepository& wonder) { _wonder = &wonder; }
    void Show(const std::optional<Rank>& standing);

private:
    void showGrade();

    engine::Ref<engine::Node> _group, _none;
    engine::Ref<Localize> _level, _rank;
    engine::Ref<engine::Label> _points;
    std::string wonderScoreTextFormat = "{0} <sprite=17>";
    WonderRepository* _wonder = nullptr;
    engine::Subscription _seasons;
    DESCRIBE(ProfileWonderPanel, (_group, _none, _level, _rank, _points, wonderScoreTextFormat))
};

// The public profile of a player, with the chat in that player's room. A tap on a portrait in the chat shows the
// profile of that player instead.
class ProfileChat : public PopupViewModel {
public:
    static constexpr double RetrySeconds = 2;

    void Construct(WonderChatService& chat, AuthBackend& backend, const ChatItemFactory& items);
    void Init(const std::string& userId);

private:
    void OnDestroyed() override { leaveRoom(); }
    void leaveRoom();
    engine::Routine loadProfile();
    void show(const PublicProfile& profile);

    engine::Ref<engine::Node> _header, _loadingOverlay;
    engine::Ref<AsyncScrollerChat> _list;
    engine::Ref<PlayerPicture> _portrait;
    engine::Ref<engine::Label> _name;
    engine::Ref<Localize> _kingdomLevel;
    engine::Ref<ProfileLeaguePanel> _league;
    engine::Ref<ProfileWonderPanel> _wonder;
    std::string _userId;  // whose room is shown; empty: none
    engine::RoutineHandle _loading;
    WonderChatService* _chat = nullptr;
    AuthBackend* _backend = nullptr;
    const ChatItemFactory* _items = nullptr;
    DESCRIBE(ProfileChat, (_header, _loadingOverlay, _list, _portrait, _name, _kingdomLevel, _league, _wonder),
             PopupViewModel)
};

// Opens the ProfileChat when a player is chosen in a ranking or a chat. If it is open already, it shows the other
// player.
class ProfileChatOpener {
public:
    explicit ProfileChatOpener(PopupHandler& popups) : _popups(popups) {}
    void Open(const std::string& userId);

private:
    PopupHandler& _popups;
    engine::Ref<ProfileChat> _popup;
};
