#pragma once
#include "data_save_handler.hpp"

// A deed that the server has not answered yet, as it is saved.
struct DeedNote {
    static constexpr auto Identity = "Id";

    std::string Id, Kind, Details;  // Details is the JSON of the deed's own record
    DESCRIBE(DeedNote, (Id, Kind, Details))
};
struct DeedsData {
    static constexpr auto Version = "DeedsData_v1";

    std::vector<DeedNote> Underway;
    DESCRIBE(DeedsData, (Underway))
};
struct DeedsDataRepository : GenericDataRepository<DeedsData, SaveKey::DeedsData> {
    using GenericDataRepository::GenericDataRepository;
};

// The record of a deed, with the id that goes with each of its requests. So the server counts the deed once, however
// often it is sent.
template <class Details> struct Deed : Details {
    std::string Id;
    bool IsFromEarlierRun = false;  // the game has been started again since it began
};

// An outbox: brings every deed that needs an answer of the server to its end, also if the game is closed, killed or
// restarted meanwhile. The save game has a note of the deed from the moment when something is taken for it until the
// answer is booked. A kind of deed is a described record with a name, and a routine that carries it out:
//     struct Gift {
//         static constexpr auto Kind = "Gift";
//         int Bricks = 0;
//         DESCRIBE(Gift, (Bricks))
//     };
//     _deeds.Register(*this, &GiftService::send);  // in the constructor of a service that is made at the start
//
//     _material.Take(gift.Bricks);
//     _deeds.Begin(gift);
//
//     engine::Routine GiftService::send(Deed<Gift> gift) {
//         const auto saving = _deeds.Save(gift);
//         co_await saving;  // from now on, the deed outlives a crash
//         const auto request = _backend.AddScore(gift.Bricks, gift.Id);
//         co_await request;
//         if (request->Failure) co_return;  // the routine runs again after RetrySeconds, and at the next start
//         book(gift);
//         _deeds.Finish(gift.Id);  // in the same frame as the booking, so that one save has both
//     }
// A server may ignore the id. If it would then count the deed twice, the routine must ask before it sends it again.
class DeedService : public engine::Object {
public:
    static constexpr double RetrySeconds = 20;

    DeedService(DeedsDataRepository& repository, DataSaveHandler& saves, RequestHandler& requests,
                AsyncProcessor& processor)
        : _deeds(repository.Data()), _saves(saves), _requests(requests), _processor(processor) {}

    // Also carries out the deeds of this kind that the save game has.
    template <class Service, class Details>
    void Register(Service& service, engine::Routine (Service::*carryOut)(Deed<Details>)) {
        add(Details::Kind, [&service, carryOut](const DeedNote& note, bool isFromEarlierRun) {
            return (service.*carryOut)({engine::FromJson<Details>(note.Details), note.Id, isFromEarlierRun});
        });
    }

    // Call it in the frame in which something is taken for the deed. The routine begins in the next frame.
    template <class Details> void Begin(const Details& details) { begin(Details::Kind, engine::ToJson(details)); }
    // Saves the game, unless the last save has the deed as it is now. If this fails, the deed should not be sent.
    template <class Details> Request<SaveGameResponse> Save(const Deed<Details>& deed) {
        return save(deed.Id, engine::ToJson<Details>(deed));
    }
    // If no view shows how the deed has ended, give the name of the end. The player then reads the text
    // "deed.<Kind>.<end>", under the title "deed.<Kind>".
    void Finish(const std::string& id, const std::string& end = "");
    engine::Event<std::string, std::string> OnEndToTell;  // passes the kind of the deed, and the name of its end

    // A deed whose details cannot be read is not carried out. Its note stays, as another version may understand it.
    template <class Details> bool IsUnderway() const { return isUnderway(Details::Kind); }

private:
    using CarryOut = std::function<engine::Routine(const DeedNote&, bool isFromEarlierRun)>;

    void add(const std::string& kind, CarryOut carryOut);
    void begin(const std::string& kind, std::string details);
    Request<SaveGameResponse> save(const std::string& id, std::string details);
    bool isUnderway(const std::string& kind) const;
    engine::Routine carryOut(std::string id, bool isFromEarlierRun);

    DeedsData& _deeds;
    DataSaveHandler& _saves;
    RequestHandler& _requests;
    AsyncProcessor& _processor;
    std::map<std::string, CarryOut> _kinds;
    std::set<std::string> _unreadable;  // the ids of the deeds whose details cannot be read
    std::set<std::string> _saved;       // the ids of the deeds that are saved as they are now
};
