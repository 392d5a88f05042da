#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

class MatchBackend;
class MilitaryService;
class UnlockConditionsTemplateRepository;

// Everything beneath its node that asks for a MilitaryDeckViewModel edits the attack deck.
class OffenseDeckInstaller : public engine::Installer {
    void Install(engine::Container& context) override;
    DESCRIBE(OffenseDeckInstaller, ())
};

// The same for the stored defence deck.
class DefenseDeckInstaller : public engine::Installer {
    void Install(engine::Container& context) override;
    DESCRIBE(DefenseDeckInstaller, ())
};

// Uploads the attack deck as the player's defence whenever its node is switched off, once he may fight other players.
// After a failure the server keeps the former defence until the next time.
class MilitaryDeckBackendSaver : public engine::Component {
public:
    void Construct(MatchBackend& matches, MilitaryService& military, UnlockConditionsTemplateRepository& unlocks);

private:
    void OnDisabled() override;

    MatchBackend* _matches = nullptr;
    MilitaryService* _military = nullptr;
    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    DESCRIBE(MilitaryDeckBackendSaver, ())
};
