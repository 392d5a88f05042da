#include "local_game_services.hpp"

#include "engine/core/describe.hpp"
#include "engine/core/scenes.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/record_members.hpp"
#include "local_achievements.hpp"

namespace engine {

BOOST_DESCRIBE_STRUCT(CloudSave, (), (Bytes, Description, PlayedSeconds))

static constexpr auto percentagesFile = "achievements.json";

static std::map<std::string, double> readPercentages(const Files& cloud) {
    if (!cloud.Has(percentagesFile)) return {};
    return FromJson<std::map<std::string, double>>(cloud.Read(percentagesFile));
}

void LocalGameServices::Authenticate(Callback<bool> whenDone) {
    later([this, whenDone] { whenDone(_isAuthenticated = true); });
}

void LocalGameServices::Read(const std::string& name, Callback<CloudStatus, CloudSave> whenDone) {
    CloudSave save;
    const CloudStatus status = inCloud([&](const Files& saves) {
        if (!saves.Has(name)) return;
        save = FromJson<CloudSave>(_secrets.Reveal(saves.Read(name)));
        save.Bytes = FromBase64(save.Bytes);
    });
    later([=] { whenDone(status, save); });
}

void LocalGameServices::Write(const std::string& name, const CloudSave& save, Callback<CloudStatus> whenDone) {
    CloudSave stored = save;
    stored.Bytes = ToBase64(save.Bytes);
    const CloudStatus status =
        inCloud([&](const Files& saves) { saves.Write(name, _secrets.Protect(ToJson(stored))); });
    later([=] { whenDone(status); });
}

void LocalGameServices::LoadAchievements(Callback<std::optional<std::vector<PlatformAchievement>>> whenDone) {
    std::optional<std::vector<PlatformAchievement>> records;
    if (const auto achievements = readAchievements()) {
        records.emplace();
        for (const LocalAchievement& each : *achievements)
            records->push_back({each.Id, each.Percent, each.Percent >= 100});
    }
    later([=] { whenDone(records); });
}

void LocalGameServices::IncrementAchievement(const std::string& id, int steps) {
    raiseAchievement(id, [steps](double percent) { return percent + steps; });
}

void LocalGameServices::ReportAchievement(const std::string& id, double percent) {
    raiseAchievement(id, [percent](double) { return percent; });
}

void LocalGameServices::ShowAchievements(Callback<> whenClosed) {
    auto achievements = readAchievements();
    if (!achievements) return later(std::move(whenClosed));
    const Template<LocalAchievementsSheet> sheet{"LocalAchievements"};
    sheet.Create(Scenes::Overlay(_world), std::move(*achievements)).OnClosed.Add(std::move(whenClosed));
}

std::optional<std::vector<LocalAchievement>> LocalGameServices::readAchievements() const {
    std::optional<std::vector<LocalAchievement>> achievements;
    inCloud([&](const Files& cloud) {
        std::map<std::string, double> percentages = readPercentages(cloud);
        achievements = _list.Achievements;
        for (LocalAchievement& each : *achievements) each.Percent = std::clamp(percentages[each.Id], 0.0, 100.0);
    });
    return achievements;
}

void LocalGameServices::raiseAchievement(const std::string& id, const std::function<double(double)>& newPercent) const {
    inCloud([&](const Files& cloud) {
        std::map<std::string, double> percentages = readPercentages(cloud);
        double& percent = percentages[id];
        percent = std::min(std::max(percent, newPercent(percent)), 100.0);
        cloud.Write(percentagesFile, ToJson(percentages));
    });
}

CloudStatus LocalGameServices::inCloud(const std::function<void(const Files&)>& work) const {
    if (!_isAuthenticated) return CloudStatus::AuthenticationError;
    const bool isDone = Guard(typeid(*this), [&] { work(Files(_folder / "saves")); });
    return isDone ? CloudStatus::Success : CloudStatus::InternalError;
}

}
