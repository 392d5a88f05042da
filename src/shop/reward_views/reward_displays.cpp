#include "reward_displays.hpp"

#include "foundation/currency_formatting.hpp"
#include "reward_looks.hpp"
#include "shop/rewards.hpp"
#include "shop/spare_rewards.hpp"

void RewardDisplay::Construct(const RewardService& rewards, const TimeFormattingService& times) {
    _rewards = &rewards;
    _times = &times;
}

void RewardDisplay::Show(RewardType kind, double amount, const engine::SpriteName& picture) {
    _kind = kind;
    _amount = amount;
    _icon->Sprite = picture;
    showAmount();
}

// Updates the amount regularly, as the Money for a reward of Gold grows with the towns.
void RewardDisplay::OnFrame(float seconds) {
    _secondsSinceShown += seconds;
    if (_kind == RewardType::Gold && _secondsSinceShown >= 1) showAmount();
}

void RewardDisplay::showAmount() {
    _secondsSinceShown = 0;
    const std::string amount = amountText();
    if (_namesKind)
        _amountText->Show({"reward.named." + engine::NameOf(_kind) + (amount == "1" ? ".one" : "")}, amount);
    else _amountText->SetParameters(amount);
}

std::string RewardDisplay::amountText() const {
    switch (_kind) {
        case RewardType::Gold:
            return AmountText(_rewards->CalculateGold(_amount));
        case RewardType::PremiumTime:
            return _times->FormatTimeToHours(float(_amount));
        case RewardType::AdditionalBossTownHours:
            return ToText(_amount);
        case RewardType::ProducerCardFragment:
            return AmountText(std::nearbyint(_amount));
        default:
            return AmountText(std::ceil(_amount));
    }
}

void ProfileImageRewardDisplay::ShowName(const std::vector<std::string>& ids) {
    if (!_name) return;
    if (ids.size() >= 2) (*_name)->Show({"reward.portraits"});
    else if (!RewardsToLocalizationID::HasID(ids.front())) (*_name)->Show({"reward.portrait"});  // from another balance
    else (*_name)->Show({RewardsToLocalizationID::ProfileImageIDToID(ids.front())});
}

void ProfileImageRewardDisplay::UpdateSprites(const std::vector<engine::SpriteName>& sprites) {
    const bool hasTwo = sprites.size() >= 2;
    if (!sprites.empty()) _baseImage->Sprite = sprites[0];
    if (hasTwo) _secondImage->Sprite = sprites[1];
    _secondImage->Owner().SetActive(hasTwo);
    _animator->Set("Switch", hasTwo);
}

void RewardsDisplay::Construct(const RewardLooks& looks, SpareRewardService& spares) {
    _looks = &looks;
    _spares = &spares;
}

void RewardsDisplay::OnStart() {
    Keep(_spares->OnChanged.Subscribe({this, &RewardsDisplay::updateRewardDisplays}));
    updateRewardDisplays();
}

void RewardsDisplay::updateRewardDisplays() {
    for (const auto& display : std::exchange(_displays, {}))
        if (display) display->Owner().Destroy();

    const ::RewardConfig reward = RewardConfig();
    for (const auto& [kind, amount] : reward.rewards) {
        const RewardTemplate* look = _looks->Templates().GetTemplateOf(kind);
        if (!look || !(amount > 0)) continue;
        RewardDisplay& display = getRewardDisplayPrefabFor(kind).Create(*_hook);
        display.Show(kind, amount, getRewardSprite(*look));
        _displays.push_back(&display);
    }
    updateProfileImages(reward.profileImageRewards);
}

void RewardsDisplay::updateProfileImages(const std::vector<std::string>& ids) {
    const bool hasImages = !ids.empty() && !ids.front().empty();
    const bool hasTooMany = hasImages && ids.size() > 2;
    if (hasTooMany) engine::LogError("Giving more than one Profile Image is currently not supported.");
    if (!hasImages || hasTooMany) {
        if (_profileImages) _profileImages->Owner().Destroy();
        return;
    }
    if (_profileImages) _profileImages->Owner().SetParent(*_hook);  // the profile pictures come after the new displays
    else _profileImages = &_profileImageRewardDisplayPrefab.Create(*_hook);
    std::vector<engine::SpriteName> sprites;
    for (const PortraitData& portrait : _looks->Portraits().GetDataOf(ids)) sprites.push_back(portrait.Sprite);
    _profileImages->UpdateSprites(sprites);
    _profileImages->ShowName(ids);
}

const engine::Template<RewardDisplay>& RewardsDisplay::getRewardDisplayPrefabFor(RewardType kind) const {
    switch (kind) {
        case RewardType::ExperiencePotion:
        case RewardType::TownTimeWarp:
        case RewardType::RegionTimeWarp:
        case RewardType::Key:
            return _itemRewardDisplayPrefab;
        case RewardType::AdditionalBossTownHours:
            return _hoursRewardDisplayPrefab;
        default:
            return _defaultRewardDisplayPrefab;
    }
}

engine::SpriteName RewardsDisplay::getRewardSprite(const RewardTemplate& look) const { return look.RewardImage; }
