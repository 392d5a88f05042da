#pragma once
#include "economy/producers.hpp"
#include "economy/test_kingdom.hpp"
#include "engine/core/input.hpp"
#include "listening_speaker.hpp"

// The kingdom of a new player, and the scene of its first town without header and panels.
class TestTown : public TestKingdom {
public:
    TestTown();
    explicit TestTown(const KingdomSetting& setting);

    void LockUntil(const std::string& conditions);  // replaces the game's own unlock conditions

    void Enter() { Enter(First); }
    void Enter(TownData& town);
    void Leave();
    void Frames(int count);

    template <class T> T& Seen() { return (Visit ? Visit : Device)->Context().Get<T>(); }
    engine::Node& Lot(const std::string& name) { return *Visit->Find("Lots")->Find(name); }
    ProducerData& Producer(ProducerType type) { return *First.GetProducerDataOfLocation(type); }
    void Buy(ProducerType type, int levels);

    engine::Ref<engine::Node> Device, Visit;
    ListeningSpeaker* Ear = nullptr;
};
