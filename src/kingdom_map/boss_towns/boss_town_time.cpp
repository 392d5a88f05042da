#include "boss_town_time.hpp"

#include "boss_town_service.hpp"
#include "boss_town_templates.hpp"
#include "foundation/config/config_service.hpp"
#include "shop/diamond_costs_button.hpp"

void AddBossTownTimePopup::Construct(::BossTownData& boss, BossTownService& service, const ConfigService& config,
                                     const BossTownTemplates& templates) {
    _bossTownData = &boss;
    _bossTownService = &service;
    _configService = &config;
    _templates = &templates;
}

void AddBossTownTimePopup::OnStart() {
    const BossTownTemplate& look = _templates->GetTemplateOf(_bossTownData->BossTownType());
    _advisorImage->Sprite = look.AdditionalBossTownTimeAdvisor;
    _description->Show(look.AddBossTownTimePopupDescriptionLocalisationKey);
    if (TrackingID* spend = _costsButton->Owner().Get<TrackingID>()) spend->ID += engine::NameOf(look.Type);
    _costsButton->SetCosts(_configService->BossTownCostsToAddTime());
    _costsButton->OnBuySucessful.Add({this, &AddBossTownTimePopup::onBuy});
}

void AddBossTownTimePopup::onBuy() {
    _bossTownService->AddBossTownTime(*_bossTownData, _configService->BossTownAdditionalTimeInSeconds());
    StartOutAnimation();
}

void AddBossTownTimeButton::OnEnabled() {
    _watching.push_back(_button->OnClick.Subscribe(this, [this, &boss = bossTown()] {
        if (!_currentPopup) _currentPopup = &_popupHandler->Show(_popupPrefab, boss);
    }));
}
