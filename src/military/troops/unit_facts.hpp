#pragma once
// Details about a unit that rows, popups and overlays show next to its card.
#include "engine/core/world.hpp"
#include "engine/ui/image.hpp"
#include "shell/texts/localize.hpp"

class MilitaryService;

namespace SFL::MilitaryView {

// The icon of one trait of a unit, with an optional text.
class UnitTypeIconDisplay : public engine::Component {
public:
    void Show(const std::string& trait);  // shows the icon with that name, and the text "troops.trait.<trait>"
    void SetIconStatus(bool isActive) { _icon->IsGrey = !isActive; }

private:
    engine::Ref<engine::Image> _icon;
    std::optional<engine::Ref<Localize>> _text;
    DESCRIBE(UnitTypeIconDisplay, (_icon, _text))
};

// Shows how a unit moves, which targets it can hit, and how it attacks.
class UnitTypeDisplay : public engine::Component {
public:
    void Construct(const MilitaryService& military) { _military = &military; }
    void Init(const std::string& id);
    void SetIconStatus(bool isActive);

private:
    void add(const std::string& trait) { _icon.Create(Owner()).Show(trait); }

    engine::Template<UnitTypeIconDisplay> _icon;
    const MilitaryService* _military = nullptr;
    DESCRIBE(UnitTypeDisplay, (_icon))
};

// Shows the name, traits, hit points and damage of a card.
class UnitSummary : public engine::Component {
public:
    void Construct(const MilitaryService& military) { _military = &military; }
    void Init(const std::string& id);

private:
    void refresh();

    engine::Ref<Localize> _name;
    engine::Ref<UnitTypeDisplay> _types;
    engine::Ref<engine::Label> _hitPoints, _damage;
    const MilitaryService* _military = nullptr;
    std::string _id;
    DESCRIBE(UnitSummary, (_name, _types, _hitPoints, _damage))
};

}
