/*
 * Deals cards with daily rewards, tracks when the next reward is due, and hands the rewards out.
 * DailyBonusService draws the rewards of a card when it deals it, and its Tick refreshes the
 * flags, drops bought cards that are over and renews the monthly one. DailyBonusClaimService gives
 * out the next slot for free once it is due, or for diamonds before that, and then has the card
 * refreshed so that its flags match.
 */
#include "daily_bonus.hpp"

#include "backend/time_sync_service.hpp"
#include "counts.hpp"
#include "economy/wallets.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/config/shop_sections.hpp"
#include "rewards.hpp"
#include "spare_rewards.hpp"

using engine::DateTime;
using engine::TimeSpan;

// Subtracts the frequencies from the lot until it is used up. With frequencies 3 and 5, a lot of 3
// gives the first reward, and 4 leaves 1 and then -4, so it gives the second; 9 goes past the
// table and throws.
const RewardConfig& DailyRewardFor(const DailyRewards& table, long lot) {
    for (const DailyRewardConfig& entry : table)
        if ((lot -= entry.frequency) <= 0) return entry.reward;
    throw std::out_of_range("a table of dailyBonusConfig has no reward to draw");
}

static const DailyRewards& tableOf(const ConfigService& config, DailyBonusSlotType slot) {
    switch (slot) {
        case DailyBonusSlotType::MediumRevealed:
            return config.DailyBonusMediumRevealedRewards();
        case DailyBonusSlotType::MediumHidden:
            return config.DailyBonusMediumHiddenRewards();
        case DailyBonusSlotType::Large:
            return config.DailyBonusLargeRewards();
        default:
            return config.DailyBonusSmallRevealedRewards();  // also used for SmallHidden
    }
}

DailyBonusService::DailyBonusService(DailyBonusDataRepository& repository, const ShopCatalogue& catalogue,
                                     const ConfigService& config, const TimeSyncService& clock,
                                     const SpareRewardService& spares, const DailyBonusCheats& cheats)
    : _data(repository.Data()),
      _catalogue(catalogue),
      _config(config),
      _clock(clock),
      _spares(spares),
      _cheats(cheats) {
    // Comes first, since the loop below and Tick use the cards without a check for null.
    std::erase(_data.BoughtDailyBonusCards, nullptr);
    for (const DailyBonusCard& card : Cards()) {
        card->ClaimedSlots = std::max(*card->ClaimedSlots, 0);
        // A reward is due at the start of the next day at the latest, so the limit is the time
        // left until then: two hours at 22:00 local time.
        _clock.Limit(card->NextRewardOn, DayAfter(_clock.UtcNow()) - _clock.UtcNow());
    }
    // Bought cards may last too long. If the clock is behind for one session, the player would lose them by a limit.
    if (const DailyBonusCard& card = _data.MonthlyDailyBonusCard) _clock.Limit(card->ExpiresOn, cardLife());
}

TimeSpan DailyBonusService::cardLife() const {
    return TimeSpan::FromSeconds(_cheats.CardLifeSeconds.value_or(_config.DailyBonusCardLifePeriodInSeconds()));
}

// The monthly card comes first if there is one. The list holds pointers, so changes through it
// reach the stored cards.
std::vector<DailyBonusCard> DailyBonusService::Cards() const {
    std::vector<DailyBonusCard> cards = _data.BoughtDailyBonusCards;
    if (_data.MonthlyDailyBonusCard) cards.insert(cards.begin(), _data.MonthlyDailyBonusCard);
    return cards;
}

void DailyBonusService::AddBoughtDailyBonusCardDatas(int count) {
    for (int card = 0; card < count; ++card) _data.BoughtDailyBonusCards.push_back(deal(_catalogue.BoughtCard));
    if (count > 0) OnCardsChanged();
}

bool DailyBonusService::IsAnyClaimable() const {
    const auto isClaimable = [&](const DailyBonusCard& card) { return card && IsClaimable(*card); };
    return isClaimable(_data.MonthlyDailyBonusCard) || std::ranges::any_of(_data.BoughtDailyBonusCards, isClaimable);
}

bool DailyBonusService::IsOpen(const DailyBonusCardData& card) const {
    return !card.IsComplete() && _clock.UtcNow() < card.ExpiresOn;
}

bool DailyBonusService::IsClaimable(const DailyBonusCardData& card) const {
    return IsOpen(card) && card.NextRewardOn <= _clock.UtcNow();
}

// One slot can be collected for free per day. With 2 slots claimed and a reward due now, slot 4
// comes two midnights later, and the card must expire after that.
bool DailyBonusService::IsReachable(const DailyBonusCardData& card, int slot) const {
    DateTime due = std::max(card.NextRewardOn, _clock.UtcNow());
    for (int before = card.ClaimedSlots; before < slot; ++before) due = DayAfter(due);
    return slot < *card.ClaimedSlots || due < card.ExpiresOn;
}

// The next local midnight, not 24 hours later: from 23:00 it is one hour away.
DateTime DailyBonusService::DayAfter(DateTime utc) const {
    if (_cheats.DaySeconds) return utc + TimeSpan::FromSeconds(*_cheats.DaySeconds);
    return (utc.ToLocal().Date() + TimeSpan::FromDays(1)).ToUtc();
}

void DailyBonusService::Refresh(DailyBonusCardData& card) const {
    card.Expired = card.ExpiresOn <= _clock.UtcNow();
    card.DailyBonusClaimable = IsClaimable(card);
}

void DailyBonusService::Tick(float) {
    if (_data.MonthlyDailyBonusCard) Refresh(*_data.MonthlyDailyBonusCard);
    for (const DailyBonusCard& card : _data.BoughtDailyBonusCards) Refresh(*card);
    // A bought card with no rewards left stays visible until the end of the day.
    const auto isOver = [&](const DailyBonusCard& card) {
        return card->Expired || (card->IsComplete() && card->NextRewardOn <= _clock.UtcNow());
    };
    const bool hasLostCards = std::erase_if(_data.BoughtDailyBonusCards, isOver) > 0;
    // The renewal stands first so that it runs even when a bought card was lost.
    if (renewMonthlyCard() || hasLostCards) OnCardsChanged();
}

bool DailyBonusService::renewMonthlyCard() {
    DailyBonusCard& card = _data.MonthlyDailyBonusCard;
    if (!_canDeal || (card && !card->Expired)) return false;
    // Once the guard reports a failed deal, `_canDeal` is false, which keeps Tick from trying
    // again each frame.
    return _canDeal = engine::Guard(typeid(*this), [&] { card = deal(_catalogue.MonthlyCard); });
}

DailyBonusCard DailyBonusService::deal(const std::vector<DailyBonusSlotType>& slots) {
    const auto card = std::make_shared<DailyBonusCardData>();
    for (const DailyBonusSlotType slot : slots) card->Slots.push_back({slot, draw(slot)});
    card->NextRewardOn = _clock.UtcNow();
    card->ExpiresOn = _clock.UtcNow() + cardLife();
    Refresh(*card);
    return card;
}

RewardConfig DailyBonusService::draw(DailyBonusSlotType slot) {
    // Narrowed before the sum is taken, because the lot must fit the same rows that DailyRewardFor
    // goes through.
    const DailyRewards table = _spares.UsefulRows(tableOf(_config, slot));
    long sum = 0;
    for (const DailyRewardConfig& entry : table) sum += entry.frequency;
    return DailyRewardFor(table, long(_random.Next() * double(sum + 1)));
}

RewardConfig DailyBonusClaimService::RewardOf(const DailyBonusCardData& card, int slot) const {
    const RewardConfig& reward = card.Slots.at(slot).Reward;
    return slot < card.ClaimedSlots ? reward : _rewards.Due(reward);
}

bool DailyBonusClaimService::Claim(DailyBonusCardData& card) {
    if (!_cards.IsClaimable(card)) return false;
    // Set before handOut, whose Refresh would otherwise mark the card as claimable again at once.
    card.NextRewardOn = _cards.DayAfter(_clock.UtcNow());
    handOut(card);
    return true;
}

double DailyBonusClaimService::Costs() const { return std::floor(_config.BuyDailyBonusRewardDiamondCosts()); }

bool DailyBonusClaimService::IsForSale(const DailyBonusCardData& card) const {
    if (!_cards.IsOpen(card) || _cards.IsClaimable(card)) return false;
    const RewardConfig::Amounts next = RewardOf(card, card.ClaimedSlots).rewards;
    // A lone diamond reward must bring more than it costs: at a price of 10, 10 diamonds are not
    // sold but 11 are. For another lone reward the value falls back to 11, so it passes.
    return next.size() != 1 || next.ValueOr(RewardType::Diamonds, Costs() + 1) > Costs();
}

bool DailyBonusClaimService::Buy(DailyBonusCardData& card) {
    // The diamonds are requested only after the sale is found to be allowed. NextRewardOn stays as
    // it is, so buying does not delay the next free reward.
    if (!IsForSale(card) || !_diamonds.RequestHardCurrency(Costs())) return false;
    handOut(card);
    return true;
}

void DailyBonusClaimService::handOut(DailyBonusCardData& card) {
    // Copied before the count goes up, as RewardOf treats the slot as collected afterwards. The
    // reward is claimed last, when the card is up to date.
    const RewardConfig reward = RewardOf(card, card.ClaimedSlots);
    card.Slots.at(card.ClaimedSlots).Reward = reward;  // a collected slot shows what it has brought
    AddTo(card.ClaimedSlots, 1);
    _cards.Refresh(card);
    _rewards.ClaimReward(reward);
}
