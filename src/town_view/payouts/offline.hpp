#pragma once
#include "payout_popup.hpp"

class BonusButtons;
class ConfigService;
class OfflineTimeService;
class TownData;
struct LoadingSceneData;
struct LoadingSceneDataRepository;

// Shows what the town has earned while the player was away, and offers to multiply it.
class OfflineTimePopupViewModel : public PayoutPopup {
public:
    void Construct(TownData& town, OfflineTimeService& offline, const ConfigService& config);

private:
    void OnStart() override;
    void pay() override;
    bool isOwed() const override { return _isAdBonus; }
    void applyBonus();
    void show();

    engine::Ref<Localize> _descriptionText;
    engine::Ref<BonusButtons> _bonusButtons;
    engine::Event<> OnBonus;
    TownData* _town = nullptr;
    OfflineTimeService* _offline = nullptr;
    bool _isAdBonus = false;
    DESCRIBE(OfflineTimePopupViewModel, (_descriptionText, _bonusButtons, OnBonus), PayoutPopup)
};

// Inserts the factor of the offline bonus into the texts of its node and all nodes beneath it.
class LocalizeOfflineTimeBonus : public engine::Component {
public:
    void Construct(const ConfigService& config) { _config = &config; }

private:
    void OnCreated() override;

    const ConfigService* _config = nullptr;
    DESCRIBE(LocalizeOfflineTimeBonus, ())
};

// Pays what the open town has earned while the player was away: directly after a short absence, with a popup after a
// long one.
class AddOfflineTimeRessources : public engine::Component {
public:
    void Construct(TownData& town, OfflineTimeService& offline, PopupHandler& popups, MessagingService& messages,
                   LoadingSceneDataRepository& loading);

private:
    void OnStart() override;
    void onEarned(TownData& town);
    void checkOfflineEarnings();
    engine::Routine payQuietly();
    bool isQuietPayoutDue() const;
    bool hasOpenPopup() const { return _currentPopup && !_currentPopup->IsClosed(); }
    void closePopup();
    void leave();

    engine::Template<OfflineTimePopupViewModel> _popup;
    std::vector<engine::Ref<ParticleService>> particles;
    float _particlesDelay = 2, _addEarningsDelay = 3;  // seconds after the check
    TownData* _town = nullptr;
    OfflineTimeService* _offline = nullptr;
    PopupHandler* _popups = nullptr;
    MessagingService* _messages = nullptr;
    const LoadingSceneData* _loading = nullptr;
    engine::Ref<PopupViewModel> _currentPopup;
    bool _isPayingQuietly = false;
    std::vector<engine::Subscription> _occasions;  // the events that start the check
    DESCRIBE(AddOfflineTimeRessources, (_popup, particles, _particlesDelay, _addEarningsDelay))
};
