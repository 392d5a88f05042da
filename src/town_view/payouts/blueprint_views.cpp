/*
 * Shows blueprints as pictures, as rows of a list, in a popup that shortens the assembly, and as a
 * menu badge. The views hold pointers to blueprints and redraw when State or UnlockedParts
 * changes, while countdowns and prices are renewed each frame during assembly. Actions of the
 * player go to BluePrintService, and the views follow the state that results. Construct stores the
 * pointers that the other methods use, so it must come first.
 */
#include "blueprint_views.hpp"

#include "economy/wallets.hpp"
#include "shop/diamond_costs_button.hpp"
#include "wording.hpp"

using enum BluePrintState;

// The configuration may contain a blueprint that belongs to no producer.
static const ProducerTemplate& subjectOf(const BluePrint& bluePrint, const ProducerTemplateRepository& producers) {
    // It is static because the function returns a reference, which must stay valid after the call.
    static const ProducerTemplate unknown{.NameLocalisationKey = "blueprint.unknown", .IconSprite = {"icons/question"}};
    const ProducerTemplate* const producer = producers.GetTemplateOfLocation(bluePrint.ProducerType);
    return producer ? *producer : unknown;
}

// Gives one entry for each configured part, in the order of the configuration. Its size is
// therefore the number of parts needed, and an unlocked part that is not configured does not
// count.
static std::vector<bool> foundParts(const BluePrint& bluePrint) {
    std::vector<bool> found;
    for (const auto& part : bluePrint.Config.parts) found.push_back(bluePrint.UnlockedParts->contains(part.first));
    return found;
}

void BluePrintSubject::Construct(const BluePrint& bluePrint, const ProducerTemplateRepository& producers) {
    // An index past the last picture selects the icon: with three pictures, 2 is the last valid
    // one. A negative number would become a huge one here and also select the icon.
    const std::size_t picture = bluePrint.Config.sprite;
    _image->Sprite = picture < _sprites.size() ? _sprites[picture] : subjectOf(bluePrint, producers).IconSprite;
}

void BluePrintPlan::Construct(const BluePrint& bluePrint) {
    _bluePrint = &bluePrint;
    Keep(bluePrint.UnlockedParts.Subscribe({this, &BluePrintPlan::show}));
    Keep(bluePrint.State.Watch({this, &BluePrintPlan::show}));
}

void BluePrintPlan::show() {
    const BluePrintState state = _bluePrint->State;
    // This relies on the order of the values in BluePrintState. A new state must be placed on the
    // correct side of Assembled there.
    _pieces->SetActive(state < Assembled);
    _sheet->SetActive(state >= Assembled);
    const std::vector<bool> found = foundParts(*_bluePrint);
    // Spreads the parts over the pieces of the picture, whatever their number. With four pieces
    // and two parts, the pieces use parts 0, 0, 1 and 1; with three parts they use 0, 0, 1 and 2.
    // Once the state is no longer Collecting, all pieces are shown without looking at the parts.
    for (std::size_t quarter = 0; quarter < _quarters.size(); ++quarter)
        _quarters[quarter]->SetActive(state != Collecting || found[quarter * found.size() / _quarters.size()]);
}

void FinishBlueprintAssemblyPopup::Construct(BluePrint& bluePrint, BluePrintService& bluePrints,
                                             const CurrencyExchangeService& exchange,
                                             const ProducerTemplateRepository& producers) {
    _bluePrint = &bluePrint;
    _bluePrints = &bluePrints;
    _exchange = &exchange;
    _titleText->SetParameters(TextId{subjectOf(bluePrint, producers).NameLocalisationKey});
    _diamondCostsButton->OnBuySucessful.Add({this, &FinishBlueprintAssemblyPopup::finish});
}

void FinishBlueprintAssemblyPopup::OnFrame(float) {
    // The assembly may also end without a purchase here, so the state is tested before the
    // remaining time and the price are asked for.
    if (_bluePrint->State != Assembling) return StartOutAnimation();
    _timeText->SetText(CountdownText(_bluePrints->RemainingSeconds(*_bluePrint)));
    _diamondCostsButton->SetCosts(_exchange->CalculateDiamondCostsForBuildTime(_bluePrint->AssemblyEnds));
}

void FinishBlueprintAssemblyPopup::finish() {
    _bluePrints->FinishAssembly(*_bluePrint);
    StartOutAnimation();
}

void BluePrintRow::Construct(BluePrint& bluePrint, BluePrintService& bluePrints, const ProducerBluePrintService& boosts,
                             const CurrencyExchangeService& exchange, const ProducerTemplateRepository& producers,
                             PopupHandler& popups) {
    _bluePrint = &bluePrint;
    _bluePrints = &bluePrints;
    _exchange = &exchange;
    _popups = &popups;
    _nameText->Show({subjectOf(bluePrint, producers).NameLocalisationKey});
    _boostText->SetText(Format("x{0}", bluePrint.Config.producerBoost));
    // Without a producer type there is no boost level to look up, so the level text is left as it
    // is. The same holds if BoostLevel finds none.
    if (bluePrint.ProducerType == ProducerType::Undefined) return;
    if (const auto level = boosts.BoostLevel(bluePrint.ProducerType)) _levelText->Show({"blueprint.from"}, *level);
}

void BluePrintRow::OnStart() {
    Keep(_bluePrint->UnlockedParts.Subscribe({this, &BluePrintRow::show}));
    Keep(_bluePrint->State.Watch({this, &BluePrintRow::show}));
}

void BluePrintRow::show() {
    // A state without an entry in the map shows no face at all.
    for (const auto& [state, face] : _faces) face->SetActive(_bluePrint->State == state);
    _highlight->SetActive(_bluePrint->State == Completed || _bluePrint->State == Assembled);
    if (_bluePrint->State == Claimed) _boostText->Fill = _boostColour;
    if (_bluePrint->State != Collecting) return;
    const std::vector<bool> found = foundParts(*_bluePrint);
    const auto count = std::ranges::count(found, true);
    _partsText->SetText(Format("{0} / {1}", count, found.size()));
    // The casts avoid an integer division, which would give 0 until the last part is found. Three
    // of four parts give 0.75.
    _partsBar->SetValue(float(count) / float(found.size()));
}

void BluePrintRow::OnFrame(float) {
    if (_bluePrint->State != Assembling) return;
    _timeText->SetText(CountdownText(_bluePrints->RemainingSeconds(*_bluePrint)));
    _price->Show(_exchange->CalculateDiamondCostsForBuildTime(_bluePrint->AssemblyEnds));
}

void BluePrintRow::Claim() {
    // The event is raised only if the service accepts the claim.
    if (_bluePrints->Claim(*_bluePrint)) OnClaimed();
}

void BluePrintsScreen::Construct(const BluePrintService& bluePrints, const KingdomData& kingdom) {
    _bluePrints = &bluePrints;
    const Observable<double>& stock = kingdom.HardCurrencyStock;
    // The lambda refers to the stock inside the kingdom, so the kingdom must outlive this
    // subscription.
    Keep(stock.Watch([this, &stock] { _diamondsText->SetText(AmountText(stock)); }));
}

void BluePrintsScreen::OnStart() {
    static constexpr std::array order{Assembled, Completed, Assembling, Claimed, Collecting};
    // This is a copy, so sorting does not disturb the list of the service.
    std::vector all = _bluePrints->BluePrints();
    // Sorts by the position of the state in the order above, then by the number of parts found.
    // The count is negated to put the larger first: 3 parts give -3, which comes before -1. Ties
    // keep the order of the service, and a state missing from the array would come last.
    std::ranges::stable_sort(all, {}, [](const BluePrint* each) {
        return std::pair(std::ranges::find(order, *each->State), -std::ssize(*each->UnlockedParts));
    });
    for (BluePrint* each : all) _row.Create(*_list, *each);
}

void BluePrintsNotification::Construct(BluePrintService& bluePrints) {
    _bluePrints = &bluePrints;
    Keep(bluePrints.OnChanged.Subscribe([this](BluePrint&) { update(); }));
}
