#pragma once
#include "engine/ui/image.hpp"
#include "prompt_queue.hpp"

namespace engine {
class DeviceInfo;
}

// Another game of the publisher.
struct PromoData {
    std::string imageName;  // name of a sprite in Promo/<language>
    engine::Colour backgroundColor;
    std::string storeURL;  // package id of the game in the store
    DESCRIBE(PromoData, (imageName, backgroundColor, storeURL))
};

struct PromoSettings {
    std::vector<engine::Ref<Condition>> showConditions;
    std::vector<PromoData> promoData;
    DESCRIBE(PromoSettings, (showConditions, promoData))
};

// Shows the picture of another game. A tap opens its page in the store.
class PromoPopup : public PopupViewModel {
public:
    void Construct(const PromoData& game, engine::Sprites& sprites, const engine::DeviceInfo& device);

private:
    void Open();

    engine::Ref<engine::Image> background, image;
    std::string _packageId;
    const engine::DeviceInfo* _device = nullptr;
    DESCRIBE(PromoPopup, (background, image, Open), PopupViewModel)
};

// Shows a promotion for one of the other games when one of its conditions becomes true.
class PromoHandler : public engine::Component {
public:
    void Construct(ConditionsData& conditions, PromptQueue& prompts);

private:
    void OnStart() override;
    void showPromoPopup();

    PromoSettings settings;
    engine::Template<PromoPopup> _popup;

    ConditionsData* _conditions = nullptr;
    PromptQueue* _prompts = nullptr;
    ShowConditionWatcher _watcher;
    engine::Ref<PromoPopup> _currentPopup;
    DESCRIBE(PromoHandler, (settings, _popup))
};
