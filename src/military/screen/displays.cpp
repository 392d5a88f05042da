/*
 * Keeps the labels of the military screen in step with the data they show. The stock labels and
 * the troop status are lazy: an event merely sets a flag, and the next OnFrame reads the data and
 * writes the text. The prize, league and chest texts are rewritten directly in their event
 * handlers. Construct hands over the services as plain pointers, so it has to run before OnStart
 * or OnFrame uses them, and the services have to outlive the labels.
 */
#include "displays.hpp"

#include "economy/towns.hpp"
#include "foundation/currency_formatting.hpp"
#include "foundation/messaging_service.hpp"
#include "military/chests/chest_data.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"
#include "military/services/upgrade_manager.hpp"
#include "profile/alias.hpp"
#include "shell/texts/wording.hpp"
#include "shell/views/views.hpp"
#include "shop/inventory.hpp"

// The Money of all built towns changes with these events. The last one also comes when a town has been built.
static constexpr std::array moneyChanges = {TownEvents::CurrencyEarned, TownEvents::CurrencySpent,
                                            TownEvents::TownLevelChanged};

void StockDisplay::OnFrame(float) {
    // The flag is cleared before the amount is read, so many updates within a frame cost one
    // reading, and an update that arrives during the drawing is kept for the next frame.
    if (!std::exchange(_isDirty, false)) return;
    const double now = amount();
    // An empty `_shown` equals no number, so the first amount is written even if it is 0. Later,
    // 50 earned and 50 spent between two frames leave the label and its timeline alone.
    if (_shown == now) return;
    // On the first drawing `_shown` is still empty, so a screen that has just opened does not
    // blink.
    if (_shown && _blink) (*_blink)->Play();
    _shown = now;
    _text->SetText(AmountText(now, _displayDigits));
}

void GlobalMoneyAmountDisplay::Construct(const TownService& towns, MessagingService& messages) {
    _towns = &towns;
    // The handler takes nothing from the event. The sum is read anew in amount(), so the order and
    // number of the events do not matter.
    for (const auto& change : moneyChanges) Keep(messages.Subscribe(change, {this, &StockDisplay::update}));
}

double GlobalMoneyAmountDisplay::amount() const { return _towns->GetCurrencyOfAllTowns(SoftCurrency::Money); }

void BattleExperienceAmountDisplay::Construct(const MilitaryData& profile) {
    _profile = &profile;
    Keep(profile.BattleExperience.Subscribe({this, &StockDisplay::update}));
}

double BattleExperienceAmountDisplay::amount() const { return _profile->BattleExperience; }

void KeyAmountDisplay::Construct(InventoryService& inventory) {
    _inventory = &inventory;
    Keep(inventory.GetDataOf(InventoryItemType::Key).Amount.Subscribe({this, &StockDisplay::update}));
}

double KeyAmountDisplay::amount() const { return _inventory->GetDataOf(InventoryItemType::Key).Amount; }

void FightPrizeDisplay::OnStart() {
    // Either event can change the answer of CanAddChest, so both lead to the same method. The
    // direct call below sets the text before any event has come.
    Keep(_chests->OnUseableSlotNumberChanged.Subscribe({this, &FightPrizeDisplay::show}));
    Keep(_chests->OnChestsChanged.Subscribe({this, &FightPrizeDisplay::show}));
    show();
}

void FightPrizeDisplay::show() { _text->Show({_chests->CanAddChest() ? "town.fight.prize" : "town.fight.noSlot"}); }

// Asks CanAddChest again at the tap instead of relying on the text. With a free slot the military
// screen opens in the normal way, without one it opens at the inventory, where the chests are that
// fill the slots.
void FightPrizeDisplay::OpenMilitary() {
    if (_chests->CanAddChest()) _navigation->OpenMilitaryScreen();
    else _navigation->OpenMilitaryWith(ViewType::MilitaryInventoryView);
}

void MilitaryOverview::Construct(MilitaryService& military, UpgradeManager& upgrades, const MilitaryData& profile,
                                 const PlayerAliasViewModel& alias, SFL::Inventory::IClashInventoryService& chests,
                                 MessagingService& messages) {
    _military = &military;
    _upgrades = &upgrades;
    _profile = &profile;
    _alias = &alias;
    _chests = &chests;
    _messages = &messages;
}

void MilitaryOverview::OnStart() {
    using Self = MilitaryOverview;
    // What can be upgraded depends on Money, on experience and on the state of the cards, so a
    // change of any of them marks the troop status as outdated.
    for (const auto& change : moneyChanges) Keep(_messages->Subscribe(change, {this, &Self::onCardsChange}));
    Keep(_profile->BattleExperience.Subscribe({this, &Self::onCardsChange}));
    Keep(_upgrades->OnUnlock.Subscribe({this, &Self::onCardsChange}));
    Keep(_upgrades->OnLevelUp.Subscribe({this, &Self::onCardsChange}));

    Keep(_profile->LeagueData.IsRanked.Subscribe({this, &Self::showLeague}));
    Keep(_profile->LeagueData.CurrentPlayerRank.Subscribe({this, &Self::showLeague}));
    Keep(_alias->Watch({this, &Self::showLeague}));

    Keep(_chests->OnUseableSlotNumberChanged.Subscribe({this, &Self::showChests}));
    Keep(_chests->OnChestsChanged.Subscribe({this, &Self::showChests}));
    showChests();
}

// Several towns can earn Money in one frame.
void MilitaryOverview::OnFrame(float) {
    // The flag starts as true, so the first frame fills the label. If three towns earn in one
    // frame, the cards are still walked through just once.
    if (std::exchange(_haveCardsChanged, false)) showTroops();
}

void MilitaryOverview::showTroops() {
    int owned = 0;
    int upgrades = 0;
    for (const MilitaryCardData* card : _military->Cards()) {
        const std::string& id = card->CardID;
        if (*card->Unlocked) ++owned;
        // A card adds at most one to the count. If it is unlocked, it needs both a possible
        // level-up and the permission for it; if it is locked, it counts when it can be unlocked
        // now.
        const bool canGain =
            *card->Unlocked ? _upgrades->CanLevelUp(id) && _upgrades->UpgradeAllowed(id) : _upgrades->CanUnlock(id);
        if (canGain) ++upgrades;
    }
    // Possible upgrades take precedence over the collection's size. With 12 known cards, 5 of them
    // unlocked, 2 that can level up and 1 that can be unlocked, the label gets 3; with nothing to
    // gain it gets 5 and 12.
    if (upgrades > 0) _troopsText->Show(Counted("military.troops.upgrades", upgrades), upgrades);
    else _troopsText->Show({"military.troops.owned"}, owned, _military->Cards().size());
}

void MilitaryOverview::showLeague() {
    const SFL::League::LeagueData& standing = _profile->LeagueData;
    // A place is shown only to a ranked player who also has an alias. That is why OnStart watches
    // the alias besides the two league values.
    if (*standing.IsRanked && _alias->HasAlias())
        _leagueText->Show({"military.league.place"}, *standing.CurrentPlayerRank);
    else _leagueText->Show({"military.league.unranked"});
}

void MilitaryOverview::showChests() {
    const auto& chests = *_chests->Data().InventoryItems();
    // One chest that can be opened is enough to replace the fill level: 4 chests with 1 ready give
    // 1, while 4 chests with none ready give 4 and the number of useable slots.
    const auto ready = std::ranges::count_if(chests, [&](const auto& chest) { return _chests->CanOpen(*chest); });
    if (ready > 0) _chestsText->Show({"military.chests.ready"}, ready);
    else _chestsText->Show({"military.chests.held"}, chests.size(), _chests->GetNumberOfUseableSlots());
}
