#pragma once
#include "engine/platform/device_info.hpp"
#include "engine/ui/label.hpp"
#include "foundation/quillop_config.hpp"
#include "services/pages/cross_promotion.hpp"
#include "services/tracking/attribution_tracking.hpp"

using Quillop::Modules::CrossPromotion2Module;

// Opens those modules of the publisher that the game itself does not use.
class PublisherGallery : public engine::Component {
public:
    void Construct(ModuleManager& modules, const QuillopConfig& config, const engine::DeviceInfo& device) {
        _modules = &modules;
        _userId = QuillopConfig::UserID(device);
        _gameId = config.gameId;
    }

private:
    void OnStart() override {
        _modules->RegisterModule(*_crossPromotion);
        _crossPromotion->EventInstallRegistered.Add(
            [this](int game) { _installs->SetText(_installs->Text + ' ' + std::to_string(game)); });
        _crossPromotion->SetGameData(_userId, _gameId, 0);
    }
    void OpenNews() { _news.Create(Owner()); }
    void OpenCrossPromotion() { _crossPromotion->Open(); }
    void CallEventPage() {
        Owner().GetWorld().Root().GetActive<AttributionTracker>()->ToQuillopURL(true, "trial", "1");
    }

    engine::Template<engine::Node> _news;
    engine::Ref<CrossPromotion2Module> _crossPromotion;
    engine::Ref<engine::Label> _installs;
    ModuleManager* _modules = nullptr;
    int _userId = 0;
    int _gameId = 0;
    DESCRIBE(PublisherGallery, (_news, _crossPromotion, _installs, OpenNews, OpenCrossPromotion, CallEventPage))
};
