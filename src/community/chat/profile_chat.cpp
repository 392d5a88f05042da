/*
 * Shows a player's profile in a popup and ties the chat room of that player to the popup's life.
 * The opener reuses an open popup or creates one, then calls Init, which leaves the old room,
 * enters the new one and starts loading the profile. The user id serves as room name and as key of
 * the request, so it is set before either is used. The header stays hidden until the answer
 * arrives and is passed on to the two panels.
 */
#include "profile_chat.hpp"

#include "backend/endpoints/auth_backend.hpp"
#include "competition/wonder/season_cycle.hpp"
#include "foundation/config/player_sections.hpp"
#include "foundation/config/section.hpp"
#include "military/league/league_design_settings.hpp"
#include "shell/texts/localize.hpp"
#include "toolkit/pictures/player_picture.hpp"

void ProfileLeaguePanel::Construct(const SFL::Settings::LeagueDesignSettings& designs, const ConfigService& config) {
    _designs = &designs;
    _config = &config;
}

void ProfileLeaguePanel::Show(const std::optional<MilitaryRank>& standing) {
    const auto& names = Section<LeagueLocalizeConfig>(*_config)._leagueNames;
    // Null without a standing and also for a league with no configured name, so a single test
    // covers both cases.
    const std::string* const name = standing ? names.Find(standing->league) : nullptr;
    _group->SetActive(name);
    _none->SetActive(!name);
    if (!name) return;
    _icon->Sprite = _designs->GetLeagueIconSprite(standing->league);
    _background->Sprite = _designs->GetLeagueBorderSprite(standing->league);
    _name->Show({*name});
    // Ranks count from zero: rank 0 is shown as 1.
    _rank->SetParameters(standing->rank + 1.0);
    _points->SetText(Format(leagueScoreTextFormat, standing->score));
}

void ProfileWonderPanel::Show(const std::optional<Rank>& standing) {
    _group->SetActive(standing.has_value());
    _none->SetActive(!standing);
    if (!standing) return;
    _seasons = _wonder->GetWonder().CurrentSeason.Watch({this, &ProfileWonderPanel::showGrade});
    _rank->SetParameters(standing->rank + 1.0);
    _points->SetText(Format(wonderScoreTextFormat, standing->score));
}

void ProfileWonderPanel::showGrade() {
    const WonderSeasonPtr& season = *_wonder->GetWonder().CurrentSeason;
    _level->Owner().SetActive(season != nullptr);
    // A negative level is shown as 0. Without a season there is no level to read, so the text's
    // node is only hidden.
    if (season) _level->SetParameters(std::max(*season->CurrentLevel, 0));
}

void ProfileChat::Construct(WonderChatService& chat, AuthBackend& backend, const ChatItemFactory& items) {
    _chat = &chat;
    _backend = &backend;
    _items = &items;
    _list->OnChatAvatarClicked.Add({this, &ProfileChat::Init});
    OnClose.Add({this, &ProfileChat::leaveRoom});
}

void ProfileChat::Init(const std::string& userId) {
    // Choosing the shown player again must not reconnect or reload. A closed popup must not enter
    // a room either.
    if (userId == _userId || IsClosed()) return;
    leaveRoom();
    _userId = userId;
    // Permanent rooms are neither connected here nor disconnected in leaveRoom, so their
    // connection outlasts the popup.
    if (!_chat->IsPermanent(_userId)) _chat->Connect(_userId);
    _list->SetRoomName(_userId);
    _loading = Start(loadProfile());
}

void ProfileChat::leaveRoom() {
    // The routine reads _userId at each attempt, so it is stopped before the id is emptied.
    // Closing and destruction both lead here; the second call finds an empty id and disconnects
    // nothing.
    _loading.Stop();
    const std::string room = std::exchange(_userId, "");
    if (!room.empty() && !_chat->IsPermanent(room)) _chat->Disconnect(room);
}

engine::Routine ProfileChat::loadProfile() {
    _header->SetActive(false);
    _loadingOverlay->SetActive(true);
    // Tries without limit, with a pause after each failure. It ends with the first success or when
    // leaveRoom stops it.
    while (true) {
        const auto request = _backend->GetProfile(_userId);
        co_await request;
        if (!request->Failure) co_return show(request->Answer.profile);
        engine::LogError("Couldn't load profile for room: " + _userId + " ... trying again.");
        co_await engine::RealSeconds(RetrySeconds);
    }
}

void ProfileChat::show(const PublicProfile& profile) {
    _loadingOverlay->SetActive(false);
    _header->SetActive(true);
    _portrait->ShowKey(profile.profileImageURL);
    _name->SetText(_items->DisplayName(profile.userName));
    _kingdomLevel->SetParameters(profile.level);
    _league->Show(profile.leagueData);
    _wonder->Show(profile.seasonData);
}

void ProfileChatOpener::Open(const std::string& userId) {
    if (userId.empty()) return;
    // Init does nothing on a closed popup, so a new one is needed then.
    if (!_popup || _popup->IsClosed()) {
        _popup = &_popups.Create(engine::Template<ProfileChat>{"ProfileChat"});
        _popup->StartInAnimation();
    }
    _popup->Init(userId);
}
