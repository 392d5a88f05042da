#include "silent_save_handler.hpp"

#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/tutorials/tutorial_data.hpp"

using When = DataSaveHandler::When;

SilentSaveHandler::SilentSaveHandler(DataSaveHandler& handler, RemoteSaveLoadService& saves,
                                     const ConfigService& config, MessagingService& messages)
    : _handler(handler),
      _config(config),
      _sinceSave(config.MinTimeBetweenSaves()),
      _saved(saves.OnSavingSucceeded.Subscribe([this] { _sinceSave = 0; })),
      _tutorials(
          messages.Subscribe(TutorialEvents::TutorialStepFinished, {this, &SilentSaveHandler::onTutorialSolved})) {}

void SilentSaveHandler::onTutorialSolved(TutorialData& step) {
    if (std::ranges::count(_config.TutorialIdsAfterWhichToSave(), step.TemplateID)) save(When::Soon);
}

void SilentSaveHandler::Tick(float seconds) {
    _sinceSave += seconds;
    if (_sinceSave >= _config.MaxTimeBetweenSaves()) save(When::Now);
}

void SilentSaveHandler::save(When when) {
    if (_sinceSave < _config.MinTimeBetweenSaves()) return;
    _sinceSave = 0;
    if (!_handler.IsInFight()) _handler.SilentSave(when);
}
