#pragma once
// Panels with which an administrator lists the wonder's seasons, and creates new ones.
#include "backend/text_forms.hpp"
#include "competition/wonder/season_config.hpp"
#include "engine/core/world.hpp"
#include "engine/records/files.hpp"
#include "engine/records/record_members.hpp"
#include "fields.hpp"
#include "foundation/text_tools.hpp"

using engine::DateTime, engine::LogInfo;

static std::string shortened(const std::string& text, int digits) {
    return int(text.size()) > digits ? text.substr(0, digits) + "..." : text;
}

class WonderSeasonDataEntry : public engine::Component {
public:
    void Init(const Season& season) {
        const DateTime start = DateTime::FromUnixMilliseconds(season.seasonStart).ToLocal(),
                       end = DateTime::FromUnixMilliseconds(season.seasonEnd).ToLocal(), now = DateTime::Now();
        _seasonIDText->SetText(std::to_string(season.seasonID));
        _seasonRunning->SetActive(start <= now && now < end);
        _seasonStartText->SetText(FormatDate(start));
        _seasonEndText->SetText(FormatDate(end));
        _seasonConfigText->SetText(shortened(season.reward, _numberOfSeasonDigits));
    }

private:
    engine::Ref<engine::Label> _seasonIDText, _seasonStartText, _seasonEndText, _seasonConfigText;
    engine::Ref<engine::Node> _seasonRunning;
    int _numberOfSeasonDigits = 50;
    DESCRIBE(WonderSeasonDataEntry, (_seasonIDText, _seasonStartText, _seasonEndText, _seasonConfigText, _seasonRunning,
                                     _numberOfSeasonDigits))
};

class WonderSeasonDataContainer : public engine::Component {
public:
    void Init(const std::vector<Season>& seasons) {
        while (_entries.size() < seasons.size()) _entries.push_back(&_entryPrefab.Create(_hook->Owner()));
        for (std::size_t i = 0; i < seasons.size(); ++i) _entries[i]->Init(seasons[i]);
        for (; _entries.size() > seasons.size(); _entries.pop_back()) _entries.back()->Owner().Destroy();
    }

private:
    engine::Ref<engine::Rect> _hook;
    engine::Template<WonderSeasonDataEntry> _entryPrefab;
    std::vector<engine::Ref<WonderSeasonDataEntry>> _entries;
    DESCRIBE(WonderSeasonDataContainer, (_hook, _entryPrefab))
};

// Creates seasons on the server. It must be on a node that no tab disables, because a season may be sent to two
// servers, one after the other.
class WonderSeasonAdminController : public engine::Component {
public:
    void Construct(RequestHandler& requestHandler, SeasonBackend& seasonBackend, const engine::Files& files,
                   const engine::DeviceInfo& device) {
        _requestHandler = &requestHandler;
        _seasonBackend = &seasonBackend;
        // A folder of its own, so that a season's file cannot replace the save game.
        _files.emplace(files.PathOf("seasons"));
        _datePattern = DatePatternOf(device);
        _serverInUse = requestHandler.Address();
    }

    void GetAllLiveSeasons() { Start(list(_live)); }
    void GetAllDevSeasons() { Start(list(_dev)); }

    void SerializeConfig() {
        attempt(_serializeConfigButton, "Written", [&] { repository().Save(WonderSeasonConfig()); });
    }
    void LoadConfig() {
        attempt(_loadConfigButton, "Loaded", [&] {
            _loadedSerializedSeasonConfig = engine::ToJson(repository().Load());
            _loadedSeasonConfigText->SetText(shortened(_loadedSerializedSeasonConfig, _numberOfSeasonDigits));
        });
    }

    void PushSeasonData() {
        const std::optional<int> id = NumberIn(_seasonIDInput);
        const std::optional<DateTime> start = dateIn(_seasonStartInput), end = dateIn(_seasonEndInput);
        if (!id || !start || !end) {
            engine::LogError(id ? "The provided string is no date. Error: it is not written as " + _datePattern
                                : "The season ID is no whole number.");
            return _pushSeasonDataButton->Refuse();
        }
        if (const std::string mistake = mistakeIn(*id, *start, *end); !mistake.empty()) return showError(mistake);
        showSuccess("Input is valid");
        const DateTime first = universalDay(*start), last = universalDay(*end) + lastMoment;
        LogInfo("Start date " + first.ToText());
        LogInfo("End date " + last.ToText());
        Start(push({*id, first.ToUnixMilliseconds(), last.ToUnixMilliseconds(), _loadedSerializedSeasonConfig}));
    }

    void ShowDates() {
        showDate(_seasonStartInput, _universalStartTimeText);
        showDate(_seasonEndInput, _universalEndTimeText);
    }

private:
    using ButtonRef = engine::Ref<engine::Button>;
    using LabelRef = engine::Ref<engine::Label>;

    struct Server {
        std::string URL;  // empty: the server that the game uses
        int Port = -1;
        DESCRIBE(Server, (URL, Port))
    };

    static inline const engine::TimeSpan lastMoment =
        engine::TimeSpan::FromDays(1) - engine::TimeSpan::FromSeconds(0.001);
    static DateTime universalDay(const DateTime& local) {
        return DateTime(local.ToUtc().Date().Ticks(), DateTime::Utc);
    }

    void OnStart() override {
        for (const InputRef& field : {_seasonStartInput, _seasonEndInput})
            field->SetText(FormatDate(DateTime::Now(), _datePattern));
    }

    std::optional<DateTime> dateIn(const InputRef& field) const { return ParseDate(field->Text(), _datePattern); }
    void showDate(const InputRef& field, const LabelRef& label) const {
        const auto date = dateIn(field);
        label->SetText(date ? FormatDate(date->ToUtc()) : "No valid date");
    }

    WonderSeasonRepository repository() const { return {*_files, _fileNameInput->Text()}; }
    void attempt(const ButtonRef& asking, const char* outcome, const std::function<void()>& work) try {
        work();
        showSuccess(outcome);
    } catch (const std::exception& error) {
        engine::LogError(error.what());
        showError(error.what());
        asking->Refuse();
    }

    std::string mistakeIn(int id, const DateTime& start, const DateTime& end) const {
        if (id < 0) return "The season ID has to be equal or larger than 0!";
        if (start > end + lastMoment) return "The season end date has to be larger than the season start date!";
        if (!_sendToDevToggle->IsChecked() && !_sendToLiveToggle->IsChecked())
            return "You have to select at least one destinated server!";
        if (_loadedSerializedSeasonConfig.empty())
            return "You have to load a wonder season config before pushing data!";
        return "";
    }

    engine::Routine list(Server server) {
        setInteractable(false);
        turnTo(server);
        const auto answer = _seasonBackend->GetAllSeasons(DateTime(2018, 10, 10).ToUnixMilliseconds());
        co_await answer;
        if (answer->Failure) {
            showFailure("Failed to load all seasons: {0} | {1}", *answer->Failure);
        } else {
            const std::vector<Season>& seasons = answer->Answer.seasons;
            showSuccess(Format("Successfully received all seasons | Count {0}", int(seasons.size())));
            _wonderSeasonDataContainer->Init(seasons);
        }
        setInteractable(true);
    }

    engine::Routine push(AddSeasonRequest season) {
        setInteractable(false);
        std::vector<Server> servers;
        if (_sendToDevToggle->IsChecked()) servers.push_back(_dev);
        if (_sendToLiveToggle->IsChecked()) servers.push_back(_live);
        for (const Server& server : servers) {
            turnTo(server);
            const auto answer = _seasonBackend->UpdateSeason(season);
            co_await answer;
            if (answer->Failure) {
                showFailure("Failed to push season data: {0} | {1}", *answer->Failure);
            } else {
                const std::vector<Season>& pushed = answer->Answer.seasons;
                showSuccess(Format("Successfully pushed season data for SeasonID {0}",
                                   pushed.empty() ? season.seasonID : pushed.front().seasonID));
            }
        }
        setInteractable(true);
    }

    void turnTo(const Server& server) {
        if (server.URL.empty()) _requestHandler->InitializeServer(_serverInUse, -1);
        else _requestHandler->InitializeServer(server.URL, server.Port);
    }
    void setInteractable(bool isInteractable) {
        for (const ButtonRef& button : {_serializeConfigButton, _loadConfigButton, _getAllDevSeasonsButton,
                                        _getAllLiveSeasonsButton, _pushSeasonDataButton})
            button->SetInteractable(isInteractable);
        for (const auto& toggle : {_sendToLiveToggle, _sendToDevToggle}) toggle->SetInteractable(isInteractable);
    }

    void showFailure(const std::string& pattern, const RequestError& error) {
        showError(Format(pattern, ToText(error.errorType), error.message));
    }
    void showSuccess(const std::string& text) { show(text, {0.4f, 1, 0.4f, 1}); }
    void showError(const std::string& text) { show(text, {1, 0.4f, 0.4f, 1}); }
    void show(const std::string& text, engine::Colour colour) {
        _requestResultText->Fill = colour;
        _requestResultText->SetText(text);
    }

    Server _live, _dev;
    engine::Ref<WonderSeasonDataContainer> _wonderSeasonDataContainer;
    ButtonRef _serializeConfigButton, _loadConfigButton, _getAllDevSeasonsButton, _getAllLiveSeasonsButton,
        _pushSeasonDataButton;
    engine::Ref<engine::Toggle> _sendToLiveToggle, _sendToDevToggle;
    LabelRef _loadedSeasonConfigText, _requestResultText, _universalStartTimeText, _universalEndTimeText;
    InputRef _seasonIDInput, _seasonStartInput, _seasonEndInput, _fileNameInput;
    int _numberOfSeasonDigits = 50;

    RequestHandler* _requestHandler = nullptr;
    SeasonBackend* _seasonBackend = nullptr;
    std::optional<engine::Files> _files;
    std::string _datePattern, _serverInUse, _loadedSerializedSeasonConfig;
    DESCRIBE(WonderSeasonAdminController,
             (_live, _dev, _wonderSeasonDataContainer, _serializeConfigButton, _loadConfigButton,
              _getAllDevSeasonsButton, _getAllLiveSeasonsButton, _pushSeasonDataButton, _sendToLiveToggle,
              _sendToDevToggle, _loadedSeasonConfigText, _requestResultText, _universalStartTimeText,
              _universalEndTimeText, _seasonIDInput, _seasonStartInput, _seasonEndInput, _fileNameInput,
              _numberOfSeasonDigits, GetAllLiveSeasons, GetAllDevSeasons, SerializeConfig, LoadConfig, PushSeasonData,
              ShowDates))
};
