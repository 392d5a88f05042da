/*
 * Shows gains in a popup and pays them at most once. Collecting, cancelling, closing, destruction
 * and a save stamp all end in payOnce, and its flag lets only the first of them reach the
 * subclass's pay(). Collect pays unconditionally, while the other ways first ask isOwed.
 */
#include "payout_popup.hpp"

#include "backend/save/data_save_handler.hpp"
#include "foundation/currency_formatting.hpp"
#include "foundation/messaging_service.hpp"

using namespace engine;

void GainsView::Show(CurrencyAmounts gains) {
    _gains = gains;
    // A count that is still running reads `_gains` in each frame, so it would go on with the new
    // amounts.
    write(1);
}

void GainsView::CountUpFrom(double share) {
    // Two running counts would write different shares to the same labels.
    _counting.Stop();
    _counting = Start(count(share));
}

Routine GainsView::count(double from) {
    const Time& time = Owner().GetWorld().Clock();
    for (const double begin = time.Real; time.Real - begin < _countingSeconds;) {
        // The quadratic ease is fast at first: from 0, with 0.9 seconds, the labels show 75% after
        // 0.45 seconds.
        write(std::lerp(from, 1.0, Eased(Ease::QuadOut, float(time.Real - begin) / _countingSeconds)));
        co_await NextFrame();
    }
    // The loop ends before it writes a share of exactly 1, and writes nothing if the duration is
    // 0.
    write(1);
}

void GainsView::write(double share) {
    _moneyAmountText->SetText(_sign + AmountText(_gains.Money * share));
    _gloryAmountText->SetText(_sign + AmountText(_gains.Glory * share));
}

void GainsView::Fly() const {
    if (!_actions->HasAction(UIActionKey::TownMoneyAmountIconAnimation)) return;
    _icons->Request({.Template = _popupMoneyAnimationTemplate,
                     .Amount = _gains.Money,
                     .Action = UIActionKey::TownMoneyAmountIconAnimation});
    _icons->Request({.Template = _popupGloryAnimationTemplate,
                     .Amount = _gains.Glory,
                     .Action = UIActionKey::TownWorkerAmountIconAnimation});
}

void PayoutPopup::Construct(DataSaveHandler& saves, MessagingService& messages) {
    _messages = &messages;
    Keep(saves.OnStamp.Subscribe([this](DateTime) { payWhatIsOwed(); }));
    OnCancel.Add({this, &PayoutPopup::Collect});
    OnClose.Add({this, &PayoutPopup::payWhatIsOwed});
}

void PayoutPopup::Collect() {
    if (IsClosed()) return;
    payOnce();
    StartOutAnimation();
    if (_spawnParticles) _gains->Fly();
    _messages->Broadcast(GeneralEvents::PopupCollectButtonTaped);
}

void PayoutPopup::payWhatIsOwed() {
    if (isOwed()) payOnce();
}

void PayoutPopup::payOnce() {
    // The flag is set before pay() runs, so a save or a close that pay() sets off cannot pay
    // again.
    if (!std::exchange(_isPaid, true)) pay();
}
