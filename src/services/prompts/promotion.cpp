#include "promotion.hpp"

#include "engine/core/random.hpp"
#include "engine/platform/device_info.hpp"
#include "foundation/language_helper.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/text_tools.hpp"

void PromoPopup::Construct(const PromoData& game, engine::Sprites& sprites, const engine::DeviceInfo& device) {
    _packageId = game.storeURL;
    _device = &device;
    background->Tint = game.backgroundColor;
    for (const std::string& language : {std::string("en"), LanguageHelper::GetLowerCaseCode(device.Language)})
        if (const std::string name = Format("Promo/{0}/{1}", language, game.imageName); sprites.Find(name))
            image->Sprite = {name};
    image->Owner().SetActive(!image->Sprite.Name.empty());
}

void PromoPopup::Open() {
    if (IsClosed()) return;
    StartOutAnimation();
    _device->Open(QuillopConfig::MakeMarketUrl(_packageId));
}

void PromoHandler::Construct(ConditionsData& conditions, PromptQueue& prompts) {
    _conditions = &conditions;
    _prompts = &prompts;
}

void PromoHandler::OnStart() {
    if (_prompts->IsSwitchedOff()) return;
    _watcher.Watch(*_conditions, settings.showConditions, {this, &PromoHandler::showPromoPopup});
}

void PromoHandler::showPromoPopup() {
    if (settings.promoData.empty() || (_currentPopup && !_currentPopup->IsClosed())) return;
    engine::RandomGenerator random;
    _currentPopup = &_prompts->Show(_popup, PromoData(random.Pick(settings.promoData)));
}
