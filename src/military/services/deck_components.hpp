#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

class MatchBackend;
class MilitaryService;
class UnlockConditionsTemplateRepository;

// Binds the attack deck for all components beneath its node that ask for a MilitaryDeckViewModel.
class OffenseDeckInstaller : public engine::Installer {
    void Install(engine::Container& context) override;
    DESCRIBE(OffenseDeckInstaller, ())
};

// Binds the stored defence deck for all components beneath its node that ask for a MilitaryDeckViewModel.
class DefenseDeckInstaller : public engine::Installer {
    void Install(engine::Container& context) override;
    DESCRIBE(DefenseDeckInstaller, ())
};

// Uploads the attack deck as the player's defence whenever its node is disabled, if fights against other players are
// unlocked. If the upload fails, the server keeps the former defence until the next upload.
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
