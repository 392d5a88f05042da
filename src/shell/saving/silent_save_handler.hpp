#pragma once
#include "backend/save/data_save_handler.hpp"

class ConfigService;
class MessagingService;
class TutorialData;

// Saves without a word: every few minutes, and soon after what the player must not lose. Never in a fight, and never
// right after another save.
class SilentSaveHandler : public engine::Hooks {
public:
    SilentSaveHandler(DataSaveHandler& handler, RemoteSaveLoadService& saves, const ConfigService& config,
                      MessagingService& messages);

    void OnRewardClaimed() { save(DataSaveHandler::When::Soon); }

private:
    void onTutorialSolved(TutorialData& step);
    void Tick(float seconds) override;
    void save(DataSaveHandler::When when);

    DataSaveHandler& _handler;
    const ConfigService& _config;
    float _sinceSave;  // seconds of play
    engine::Subscription _saved, _tutorials;
};
