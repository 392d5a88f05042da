#pragma once
#include "engine/ui/pointers.hpp"
#include "producer_details.hpp"

class BuyProducerUpgradeService;
class DiamondCostsButton;

// A bubble over the button of a level that is too dear: how long the Money will take, and the diamonds that spare the
// wait. It goes after a while, at a press outside it, and as soon as no Money is missing any more.
class BuyOutputUpgradeWithDiamondsNotificationContent : public ProducerDetailsBehaviour {
public:
    void Construct(BuyProducerUpgradeService& offers, const TimeFormattingService& times, engine::Pointers& pointers);
    void Show();

private:
    void onSelectedProducerChange() override { _bubble->HideAtOnce(); }
    void onPress(const engine::Ref<engine::Node>& pressed);
    void showOffer();
    engine::Routine stay();

    engine::Ref<engine::ShowHide> _bubble;
    engine::Ref<Localize> _waitingTime;
    TextId _waitingText, _noIncomeText;
    engine::Ref<DiamondCostsButton> _costsButton;
    float _secondsDisplayed = 6;
    BuyProducerUpgradeService* _offers = nullptr;
    const TimeFormattingService* _times = nullptr;
    DESCRIBE(BuyOutputUpgradeWithDiamondsNotificationContent,
             (_bubble, _waitingTime, _waitingText, _noIncomeText, _costsButton, _secondsDisplayed),
             ProducerDetailsBehaviour)
};
