#include "loading_screen.hpp"

#include <cmath>

#include "foundation/text_tools.hpp"

void LoadingScreenViewModel::OnCreated() {
    _data->Cover = _progressBarLoadingScreen;
    Keep(_data->ChangingScene.Subscribe([this] { _progressBarLoadingScreen->SetVisible(_data->ChangingScene); }));
    Keep(_data->AdditionalSceneLoading.Watch({this, &LoadingScreenViewModel::showBlocker}));
    Keep(_data->LoadingProgress.Watch({this, &LoadingScreenViewModel::showProgress}));
}

// The bar is not animated: making a scene takes one long frame, in which the bar would stop behind its number.
void LoadingScreenViewModel::showProgress() {
    _progressBar->SetValueAtOnce(_data->LoadingProgress);
    _progressText->SetText(Format("{0}%", std::nearbyint(_data->LoadingProgress * 100)));
}
