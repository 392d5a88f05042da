#pragma once
#include "details.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/scroll_view.hpp"
#include "toolkit/effects/flying_icons.hpp"

class ProducerBluePrintService;

// The panel of a lot or of a producer. While it slides away, it still shows the last producer.
class ProducerDetailsViewHandler : public TownSelectedObjectDetailsViewModel {
public:
    ProducerData* Producer() const { return _producerData; }
    engine::Event<> OnProducerChange;  // raised whenever the panel opens, even for the same producer

protected:
    void activatePanel() override;
    ProducerData* selectedProducer() const;

private:
    void onSelectionChange() override;
    void onLevelChange();

    engine::Ref<Localize> _displayNameText;
    engine::Ref<engine::Image> _producerIconImage;
    ProducerData* _producerData = nullptr;
    engine::Subscription _building;
    DESCRIBE(ProducerDetailsViewHandler, (_displayNameText, _producerIconImage), TownSelectedObjectDetailsViewModel)
};

// A part of a producer's panel that shows the current producer. It can be on any node beneath the panel.
class ProducerDetailsBehaviour : public engine::Component {
protected:
    void OnStart() override;
    virtual void onSelectedProducerChange() = 0;
    ProducerData& producer() const { return *_detailsView->Producer(); }
    // False while the panel slides away. What changes then, as by the purchase that has closed it, is not shown.
    bool isCurrent() const { return _detailsView->IsDisplayed(); }
    // Ends the subscription when another producer is shown.
    void keepForProducer(engine::Subscription subscription) { _following.push_back(std::move(subscription)); }

    engine::Ref<ProducerDetailsViewHandler> _detailsView;

private:
    void follow();

    std::vector<engine::Subscription> _following;
    DESCRIBE(ProducerDetailsBehaviour, ())
};

// The panel of a lot.
class ProducerBuildingSpaceDetailsViewHandler : public ProducerDetailsViewHandler {
    bool isTargetObjectSelected() const override;
    DESCRIBE(ProducerBuildingSpaceDetailsViewHandler, (), ProducerDetailsViewHandler)
};

// The panel of a producer that is built: its level, its earnings, and icons that fly to the header after each tick.
class BuiltProducerDetailsViewHandler : public ProducerDetailsViewHandler {
public:
    void Construct(const ProducerBluePrintService& bluePrints, UIParticleService& icons, Localizer& localizer);

private:
    bool isTargetObjectSelected() const override;
    void activatePanel() override;
    void showNumbers();
    void sendIcons();

    engine::Ref<Localize> _outputLevelText;
    engine::Ref<engine::Label> _moneyPerTickText, _gloryPerTickText;
    engine::Ref<engine::Node> starImage;
    engine::Ref<engine::Timeline> _levelUpAnimator;
    engine::Ref<engine::ScrollView> _levelRow;
    int _displayDigitsMoneyPerTick = 3, _displayDigitsGloryPerTick = 3;
    engine::Ref<const UIParticleAnimationTemplate> _produceMoneyAnimationTemplate, _produceGloryAnimationTemplate;

    const ProducerBluePrintService* _bluePrints = nullptr;
    UIParticleService* _icons = nullptr;
    Localizer* _localizer = nullptr;
    std::vector<engine::Subscription> _following;
    DESCRIBE(BuiltProducerDetailsViewHandler,
             (_outputLevelText, _moneyPerTickText, _gloryPerTickText, starImage, _levelUpAnimator, _levelRow,
              _displayDigitsMoneyPerTick, _displayDigitsGloryPerTick, _produceMoneyAnimationTemplate,
              _produceGloryAnimationTemplate),
             ProducerDetailsViewHandler)
};
