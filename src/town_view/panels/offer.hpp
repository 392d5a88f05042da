#pragma once
#include "engine/ui/pointers.hpp"
#include "producer_details.hpp"

class BuyProducerUpgradeService;
class DiamondCostsButton;

// A bubble above the button of a level for which Money is missing. It shows how long the town needs to earn the Money,
// and the diamonds for buying the level at once. It closes after some seconds, when the player presses elsewhere, and
// when no Money is missing any more.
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
