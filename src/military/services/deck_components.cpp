/*
 * Connects the decks with the nodes of a screen and with the server. The installers bind one of
 * the two decks held by MilitaryDecks, so the same deck component can serve either, depending on
 * the node above it. The saver turns the current attack deck into a defence and sends it off when
 * its node is disabled.
 */
#include "deck_components.hpp"

#include "backend/endpoints/match_backend.hpp"
#include "decks.hpp"
#include "military_service.hpp"
#include "shell/conditions/unlocks.hpp"

void OffenseDeckInstaller::Install(engine::Container& context) {
    context.Instance(context.Get<MilitaryDecks>().OffenseDeckModel);
}

void DefenseDeckInstaller::Install(engine::Container& context) {
    context.Instance(context.Get<MilitaryDecks>().DefenseDeckModel);
}

void MilitaryDeckBackendSaver::Construct(MatchBackend& matches, MilitaryService& military,
                                         UnlockConditionsTemplateRepository& unlocks) {
    _matches = &matches;
    _military = &military;
    _unlocks = &unlocks;
}

void MilitaryDeckBackendSaver::OnDisabled() {
    if (!_unlocks->IsUnlocked(UnlockConditionType::MatchmakingUnlocked)) return;
    const std::string defense = engine::StringSerializationAPI::Serialize(_military->CreateDefense());
    // The text is captured by value, because the answer can arrive after this method has returned.
    const auto onSaved = [defense](const BaseResponse&) { engine::LogInfo("Saved Defender Deck " + defense); };
    const auto onFailed = [](const RequestError& error) {
        engine::LogError("Failed to save Defender Deck " + error.message);
    };
    _matches->UpdateGameData(defense).Then(onSaved, onFailed);
}
