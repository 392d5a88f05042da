#pragma once
#include "economy/blueprints.hpp"
#include "engine/ui/bars.hpp"
#include "shell/menu/notifications.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"

class CurrencyExchangeService;
class DiamondCostsButton;
class DiamondPrice;

// The subject of a blueprint's drawing. The configuration says which of the pictures it is. For a blueprint that is
// newer than they are, it is the icon of the producer that it boosts.
class BluePrintSubject : public engine::Component {
public:
    void Construct(const BluePrint& bluePrint, const ProducerTemplateRepository& producers);

private:
    engine::Ref<engine::Image> _image;
    std::vector<engine::SpriteName> _sprites;
    DESCRIBE(BluePrintSubject, (_image, _sprites))
};

// The picture of a blueprint. Until it is assembled, it shows the parts that were found, and gaps for the others.
class BluePrintPlan : public engine::Component {
public:
    void Construct(const BluePrint& bluePrint);

private:
    void show();

    std::vector<engine::Ref<engine::Node>> _quarters;
    engine::Ref<engine::Node> _pieces, _sheet;
    const BluePrint* _bluePrint = nullptr;
    DESCRIBE(BluePrintPlan, (_quarters, _pieces, _sheet))
};

// Offers to finish the assembly of a blueprint for diamonds. It closes when the assembly is finished.
class FinishBlueprintAssemblyPopup : public PopupViewModel {
public:
    void Construct(BluePrint& bluePrint, BluePrintService& bluePrints, const CurrencyExchangeService& exchange,
                   const ProducerTemplateRepository& producers);

private:
    void OnFrame(float) override;
    void finish();

    engine::Ref<Localize> _titleText;
    engine::Ref<engine::Label> _timeText;
    engine::Ref<DiamondCostsButton> _diamondCostsButton;
    BluePrint* _bluePrint = nullptr;
    BluePrintService* _bluePrints = nullptr;
    const CurrencyExchangeService* _exchange = nullptr;
    DESCRIBE(FinishBlueprintAssemblyPopup, (_titleText, _timeText, _diamondCostsButton), PopupViewModel)
};

// A blueprint in the list: its effect, its progress, and the button for its next step.
class BluePrintRow : public engine::Component {
public:
    void Construct(BluePrint& bluePrint, BluePrintService& bluePrints, const ProducerBluePrintService& boosts,
                   const CurrencyExchangeService& exchange, const ProducerTemplateRepository& producers,
                   PopupHandler& popups);

    void Assemble() { _bluePrints->Assemble(*_bluePrint); }
    void Hurry() { _popups->Show(_finishPopup, *_bluePrint); }
    void Claim();

private:
    void OnStart() override;
    void OnFrame(float) override;
    void show();

    std::map<BluePrintState, engine::Ref<engine::Node>> _faces;
    engine::Ref<engine::Node> _highlight;  // shown while the player can do the next step
    engine::Ref<Localize> _nameText, _levelText;
    engine::Ref<engine::Label> _boostText, _partsText, _timeText;
    engine::Ref<DiamondPrice> _price;
    engine::Ref<engine::Bar> _partsBar;
    engine::Colour _boostColour{1};  // used once the boost is active
    engine::Template<FinishBlueprintAssemblyPopup> _finishPopup;
    engine::Event<> OnClaimed;
    BluePrint* _bluePrint = nullptr;
    BluePrintService* _bluePrints = nullptr;
    const CurrencyExchangeService* _exchange = nullptr;
    PopupHandler* _popups = nullptr;
    DESCRIBE(BluePrintRow, (_faces, _highlight, _nameText, _levelText, _boostText, _partsText, _timeText, _price,
                            _partsBar, _boostColour, _finishPopup, OnClaimed, Assemble, Hurry, Claim))
};

// Lists all blueprints. Those for which the player can do something come first. The order does not change while the
// list is open.
class BluePrintsScreen : public engine::Component {
public:
    void Construct(const BluePrintService& bluePrints, const KingdomData& kingdom);

private:
    void OnStart() override;

    engine::Ref<engine::Node> _list;
    engine::Template<BluePrintRow> _row;
    engine::Ref<engine::Label> _diamondsText;
    const BluePrintService* _bluePrints = nullptr;
    DESCRIBE(BluePrintsScreen, (_list, _row, _diamondsText))
};

// The badge of the blueprints' entry in the menu.
class BluePrintsNotification : public MenuNotification {
public:
    void Construct(BluePrintService& bluePrints);
    bool ShouldShowNotification() override { return count() > 0; }

private:
    int count() override { return _bluePrints->CountWaitingForPlayer(); }

    const BluePrintService* _bluePrints = nullptr;
    DESCRIBE(BluePrintsNotification, (), MenuNotification)
};
