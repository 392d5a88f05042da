#pragma once
#include "engine/ui/bars.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/show_hide.hpp"
#include "scene_data.hpp"

// Covers the game while its scenes are changed, and blocks taps while an overlay is loaded. It is visible from the
// beginning, so that it seems to continue the title screen.
class LoadingScreenViewModel : public engine::Component {
public:
    void Construct(LoadingSceneDataRepository& loading) { _data = &loading.Data(); }

private:
    void OnCreated() override;
    void showBlocker() { _blockerScreen->SetActive(_data->AdditionalSceneLoading); }
    void showProgress();

    LoadingSceneData* _data = nullptr;
    engine::Ref<engine::Bar> _progressBar;
    engine::Ref<engine::Label> _progressText;
    engine::Ref<engine::ShowHide> _progressBarLoadingScreen;
    engine::Ref<engine::Node> _blockerScreen;
    DESCRIBE(LoadingScreenViewModel, (_progressBar, _progressText, _progressBarLoadingScreen, _blockerScreen))
};
