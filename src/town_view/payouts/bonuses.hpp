#pragma once
// The bonuses that tabs at the edge of the town offer: one for the levels that it has gained, one on all production.
#include "economy/level_up_bonus.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/ui/image.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"
#include "toolkit/effects/flying_icons.hpp"

class BonusButtons;
class DiamondCostsButton;
class HardCurrencyService;
class MessagingService;
class ProductionBonusService;
class UnlockConditionsTemplateRepository;

// Sells the bonus for the levels that a town has gained since its last one. Closing it keeps the offer.
class LevelUpPopupViewModel : public PopupViewModel {
public:
    void Construct(TownData& town, LevelUpBonusService& bonuses, HardCurrencyService& diamonds,
                   UIParticleService& icons, MessagingService& messages);

private:
    void OnStart() override;
    bool claim();

    engine::Ref<Localize> _titleText, _levelsText;
    engine::Ref<engine::Label> _levelText, _moneyText, _experienceText, _keysText;
    engine::Ref<DiamondCostsButton> _diamondCostsButton;
    engine::Ref<const UIParticleAnimationTemplate> _popupMoneyAnimationTemplate;
    LevelUpBonus _bonus;
    LevelUpBonusService* _bonuses = nullptr;
    HardCurrencyService* _diamonds = nullptr;
    UIParticleService* _icons = nullptr;
    MessagingService* _messages = nullptr;
    DESCRIBE(LevelUpPopupViewModel,
             (_titleText, _levelsText, _levelText, _moneyText, _experienceText, _keysText, _diamondCostsButton,
              _popupMoneyAnimationTemplate),
             PopupViewModel)
};

// Starts the production bonus, or lets it run longer.
class VideoAdBonusPopup : public PopupViewModel {
public:
    void Construct(ProductionBonusService& bonus, const ConfigService& config);

private:
    void OnFrame(float) override;
    void take();

    engine::Ref<Localize> _descriptionText, _usesText, _extensionText;
    engine::Ref<engine::Label> _factorText, _timeText;
    engine::Ref<engine::Node> _clock;
    engine::Ref<BonusButtons> _bonusButtons;
    engine::Event<> OnBonus;
    ProductionBonusService* _bonus = nullptr;
    std::optional<int> _shownUses;
    DESCRIBE(VideoAdBonusPopup,
             (_descriptionText, _usesText, _extensionText, _factorText, _timeText, _clock, _bonusButtons, OnBonus),
             PopupViewModel)
};

// The tab that is there while the town has a level-up bonus waiting. It comes out anew with every level.
class LevelUpNotification : public engine::Component {
public:
    void Construct(TownData& town, const LevelUpBonusService& bonuses, UnlockConditionsTemplateRepository& unlocks,
                   PopupHandler& popups);
    void CreatePopup() { _popups->Show(_popup, *_town); }

private:
    void OnStart() override;
    void show();

    engine::Ref<Localize> _titleText, _text;
    engine::Ref<engine::Timeline> _slide;
    engine::Template<LevelUpPopupViewModel> _popup;
    TownData* _town = nullptr;
    const LevelUpBonusService* _bonuses = nullptr;
    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    PopupHandler* _popups = nullptr;
    engine::Subscription _levels, _claims, _unlocking;
    DESCRIBE(LevelUpNotification, (_titleText, _text, _slide, _popup, CreatePopup))
};

// The tab that invites to the production bonus, or counts its time down. It stays out for the last minute.
class VideoAdBonusNotification : public engine::Component {
public:
    void Construct(ProductionBonusService& bonus, UnlockConditionsTemplateRepository& unlocks, PopupHandler& popups);
    void CreatePopup() { _popups->Show(_popup); }

private:
    void OnStart() override;
    void OnFrame(float) override;
    void stayOut(bool isWanted);

    engine::Ref<engine::Image> _icon;
    engine::SpriteName _whileOffered, _whileRunning;
    engine::Ref<Localize> _text;
    TextId _watchAdLabelLocalizationID;
    engine::Ref<engine::Timeline> _slide;
    float _slideSeconds = 1;  // after which its clip has brought it out
    float _timeNotificationStaysVisable = 60;
    engine::Template<VideoAdBonusPopup> _popup;
    ProductionBonusService* _bonus = nullptr;
    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    PopupHandler* _popups = nullptr;
    std::optional<double> _shownSeconds;
    engine::Subscription _extensions, _unlocking;
    DESCRIBE(VideoAdBonusNotification, (_icon, _whileOffered, _whileRunning, _text, _watchAdLabelLocalizationID, _slide,
                                        _slideSeconds, _timeNotificationStaysVisable, _popup, CreatePopup))
};
