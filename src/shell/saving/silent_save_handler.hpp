#pragma once
#include "backend/save/data_save_handler.hpp"

class ConfigService;
class MessagingService;
class TutorialData;

// Saves without showing it: every few minutes, and soon after important steps of the tutorial. It never saves during a
// fight, nor right after it has saved.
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
