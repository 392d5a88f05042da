#include "loading_screen.hpp"

#include <cmath>

#include "foundation/text_tools.hpp"

void LoadingScreenViewModel::OnCreated() {
    _change = _data->ChangingScene.Subscribe({this, &LoadingScreenViewModel::showScreen});
    _overlay = _data->AdditionalSceneLoading.Watch({this, &LoadingScreenViewModel::showBlocker});
    _progress = _data->LoadingProgress.Watch({this, &LoadingScreenViewModel::showProgress});
}

// It comes at once, for the scene behind it goes in the next frame.
void LoadingScreenViewModel::showScreen() {
    if (_data->ChangingScene) _progressBarLoadingScreen->ShowAtOnce();
    else _progressBarLoadingScreen->Hide();
}

void LoadingScreenViewModel::showProgress() {
    _progressBar->SetValueAtOnce(_data->LoadingProgress);
    _progressText->SetText(Format("{0}%", std::nearbyint(_data->LoadingProgress * 100)));
}
