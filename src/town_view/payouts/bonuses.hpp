#pragma once
// The two bonuses that notification tabs offer in a town: one for new levels, and one on the production of all towns.
#include "economy/level_up_bonus.hpp"
#include "engine/ui/image.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"
#include "toolkit/effects/flying_icons.hpp"
#include "toolkit/notifications/views.hpp"

struct ApplicationSettings;
class BonusButtons;
class DiamondCostsButton;
class HardCurrencyService;
class MessagingService;
class PremiumTimeService;
class ProductionBonusService;
class UnlockConditionsTemplateRepository;

// Sells the bonus for the levels that a town has gained since its last bonus. After closing the popup, the player can
// open it again.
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
    engine::Ref<const UIParticleAnimationTemplate> _popupMoneyAnimationTemplate, _popupExperienceAnimationTemplate,
        _popupKeysAnimationTemplate;
    LevelUpBonus _bonus;
    LevelUpBonusService* _bonuses = nullptr;
    HardCurrencyService* _diamonds = nullptr;
    UIParticleService* _icons = nullptr;
    MessagingService* _messages = nullptr;
    DESCRIBE(LevelUpPopupViewModel,
             (_titleText, _levelsText, _levelText, _moneyText, _experienceText, _keysText, _diamondCostsButton,
              _popupMoneyAnimationTemplate, _popupExperienceAnimationTemplate, _popupKeysAnimationTemplate),
             PopupViewModel)
};

// Starts the production bonus, or extends it. The texts name the configured factor and time, and how the bonus is paid.
class VideoAdBonusPopup : public PopupViewModel {
public:
    void Construct(ProductionBonusService& bonus, const ConfigService& config, const ApplicationSettings& settings,
                   const PremiumTimeService& premium);

private:
    void OnFrame(float) override;
    TextId description(bool isRunning) const;
    void take();

    engine::Ref<Localize> _descriptionText, _usesText, _extensionText;
    engine::Ref<engine::Label> _factorText, _timeText;
    engine::Ref<engine::Node> _clock;
    engine::Ref<BonusButtons> _bonusButtons;
    engine::Event<> OnBonus;
    ProductionBonusService* _bonus = nullptr;
    const ApplicationSettings* _settings = nullptr;
    const PremiumTimeService* _premium = nullptr;
    std::string _shownDescription;
    std::optional<int> _shownUses;
    DESCRIBE(VideoAdBonusPopup,
             (_descriptionText, _usesText, _extensionText, _factorText, _timeText, _clock, _bonusButtons, OnBonus),
             PopupViewModel)
};

// Requests a tab while the open town has a level-up bonus that was not bought yet.
class LevelUpNotificationCreator : public engine::Component {
public:
    void Construct(TownData& town, const LevelUpBonusService& bonuses, UnlockConditionsTemplateRepository& unlocks,
                   NotificationsData& notifications);

private:
    void OnStart() override;
    void checkLevelUpNotification();

    engine::Template<GameNotification> _view;
    TownData* _town = nullptr;
    const LevelUpBonusService* _bonuses = nullptr;
    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    NotificationsData* _notifications = nullptr;
    DESCRIBE(LevelUpNotificationCreator, (_view))
};

// The text and the action of the tab for a level-up bonus. The tab is shown again at every new level.
class LevelUpNotification : public engine::Component {
public:
    void Construct(const NotificationData& request, PopupHandler& popups);
    void CreatePopup() { _popups->Show(_popup, *_town); }

private:
    void show();

    engine::Ref<GameNotification> _tab;
    engine::Ref<Localize> _titleText, _text;
    engine::Template<LevelUpPopupViewModel> _popup;
    TownData* _town = nullptr;
    PopupHandler* _popups = nullptr;
    DESCRIBE(LevelUpNotification, (_tab, _titleText, _text, _popup, CreatePopup))
};

// Requests the tab of the production bonus once that is unlocked.
class VideoAdBonusNotificationCreator : public engine::Hooks {
public:
    VideoAdBonusNotificationCreator(UnlockConditionsTemplateRepository& unlocks, NotificationsData& notifications)
        : _unlocks(unlocks), _notifications(notifications) {}

private:
    void Initialize() override;

    UnlockConditionsTemplateRepository& _unlocks;
    NotificationsData& _notifications;
    engine::Subscription _unlocking;
};

// The text of the tab for the production bonus: an offer, or the time left. During the last minute the tab stays
// visible.
class VideoAdBonusNotification : public engine::Component {
public:
    void Construct(ProductionBonusService& bonus, const PremiumTimeService& premium, PopupHandler& popups);
    void CreatePopup() { _popups->Show(_popup); }

private:
    void OnFrame(float) override;

    engine::Ref<GameNotification> _tab;
    engine::Ref<engine::Image> _icon;
    engine::SpriteName _whileOffered, _whileRunning;
    engine::Ref<Localize> _text;
    TextId _watchAdLabelLocalizationID, _premiumLabelLocalizationID;
    float _timeNotificationStaysVisable = 60;
    engine::Template<VideoAdBonusPopup> _popup;
    ProductionBonusService* _bonus = nullptr;
    const PremiumTimeService* _premium = nullptr;
    PopupHandler* _popups = nullptr;
    std::optional<double> _shownSeconds;
    bool _isFree = false;
    DESCRIBE(VideoAdBonusNotification,
             (_tab, _icon, _whileOffered, _whileRunning, _text, _watchAdLabelLocalizationID,
              _premiumLabelLocalizationID, _timeNotificationStaysVisable, _popup, CreatePopup))
};
