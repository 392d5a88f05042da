#include "deeds.hpp"

#include "engine/records/ciphers.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/async_processor.hpp"

using namespace engine;

template struct engine::RecordText<DeedsData>;

void DeedService::add(const std::string& kind, CarryOut carryOut) {
    _kinds[kind] = std::move(carryOut);
    for (const DeedNote& note : _deeds.Underway)
        if (note.Kind == kind) _processor.Start(this->carryOut(note.Id));
}

void DeedService::begin(const std::string& kind, std::string details) {
    const DeedNote& note = _deeds.Underway.emplace_back(DeedNote{RandomText(16), kind, std::move(details)});
    _processor.Start(carryOut(note.Id));
}

Request<SaveGameResponse> DeedService::save(const std::string& id, std::string details) {
    std::ranges::find(_deeds.Underway, id, &DeedNote::Id)->Details = std::move(details);
    const auto saving = _saves.SaveInFight();
    return saving ? *saving : _requests.Refuse<SaveGameResponse>({"The game must not be saved now"});
}

void DeedService::Finish(const std::string& id) {
    std::erase_if(_deeds.Underway, [&](const DeedNote& note) { return note.Id == id; });
    _saves.SilentSave(DataSaveHandler::When::Now);
}

bool DeedService::isUnderway(const std::string& kind) const {
    return std::ranges::count(_deeds.Underway, kind, &DeedNote::Kind) > 0;
}

Routine DeedService::carryOut(std::string id) {
    co_await NextFrame();  // at the start, all services are there then
    while (true) {
        const auto note = std::ranges::find(_deeds.Underway, id, &DeedNote::Id);
        if (note == _deeds.Underway.end()) co_return;
        Routine attempt = _kinds.at(note->Kind)(*note);
        co_await attempt;
        co_await RealSeconds(RetrySeconds);
    }
}
