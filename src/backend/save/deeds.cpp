/*
 * Keeps a note of each deed underway and runs the routine of its kind again and again until Finish
 * removes the note. A new deed enters through begin, while add registers a kind and resumes the
 * notes of it that are already there. So a kind must be added before a deed of it begins.
 */
#include "deeds.hpp"

#include "engine/records/ciphers.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/async_processor.hpp"

using namespace engine;

template struct engine::RecordText<DeedsData>;

void DeedService::add(const std::string& kind, CarryOut carryOut) {
    _kinds[kind] = std::move(carryOut);
    for (const DeedNote& note : _deeds.Underway) {
        if (note.Kind != kind) continue;
        // These notes count as saved, so save skips the server while their details stay the same.
        _saved.insert(note.Id);
        _processor.Start(this->carryOut(note.Id, true));
    }
}

void DeedService::begin(const std::string& kind, std::string details) {
    const DeedNote& note = _deeds.Underway.emplace_back(DeedNote{RandomText(16), kind, std::move(details)});
    _processor.Start(carryOut(note.Id, false));
}

Request<SaveGameResponse> DeedService::save(const std::string& id, std::string details) {
    DeedNote& note = *std::ranges::find(_deeds.Underway, id, &DeedNote::Id);
    if (note.Details == details && _saved.contains(id)) {
        const auto done = std::make_shared<OutcomeWith<SaveGameResponse>>();
        done->IsDone = true;
        return done;
    }
    // The mark returns only when the save succeeds. After a failure, the same details are
    // therefore saved again.
    _saved.erase(id);
    note.Details = std::move(details);
    const auto saving = _saves.SaveInFight();
    if (!saving) return _requests.Refuse<SaveGameResponse>({"The game must not be saved now"});
    return saving->Then([self = Ref(this), id](const SaveGameResponse&) {
        if (self) self->_saved.insert(id);
    });
}

void DeedService::Finish(const std::string& id, const std::string& end) {
    const auto note = std::ranges::find(_deeds.Underway, id, &DeedNote::Id);
    // Copied, because erasing the note destroys its Kind before the event needs it.
    const std::string kind = note->Kind;
    _deeds.Underway.erase(note);
    _saves.SilentSave(DataSaveHandler::When::Now);
    if (!end.empty()) OnEndToTell(kind, end);
}

bool DeedService::isUnderway(const std::string& kind) const {
    return std::ranges::any_of(
        _deeds.Underway, [&](const DeedNote& note) { return note.Kind == kind && !_unreadable.contains(note.Id); });
}

Routine DeedService::carryOut(std::string id, bool isFromEarlierRun) {
    co_await NextFrame();  // a deed of an earlier run begins before all services exist
    while (true) {
        // Searched anew in each pass, as other deeds may have been added or erased during the
        // wait. A missing note means that the deed is finished.
        const auto note = std::ranges::find(_deeds.Underway, id, &DeedNote::Id);
        if (note == _deeds.Underway.end()) co_return;
        Routine attempt;
        if (!Guard(typeid(*this), [&] { attempt = _kinds.at(note->Kind)(*note, isFromEarlierRun); })) {
            // The note stays in the list, but isUnderway no longer counts it and this loop ends.
            _unreadable.insert(id);
            co_return;
        }
        co_await attempt;
        co_await RealSeconds(RetrySeconds);
    }
}
