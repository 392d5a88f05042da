#include "setup.hpp"

#include "cards.hpp"
#include "clash/scene/scene_information.hpp"
#include "drop_areas.hpp"
#include "engine/core/input.hpp"
#include "engine/design/register.hpp"
#include "engine/ui/interface.hpp"
#include "foundation/async_processor.hpp"
#include "mana.hpp"
#include "toolkit/layout/screen_positions.hpp"

void clash::hand::Register(engine::Design& design) {
    using namespace SFL::Clashes;
    design.Register<CardDrag, CardInHandActivator, LaneCardDrop, LaneDropPreviewControl, LaneDropAnimationControl,
                    GraveyardCardDrop>();
    design.Register<CardView, CardManaTimerDisplay, CardSlotView, AttackerCardHandView, CardbackTimerManager,
                    FastCardDrawView, DeckCardCountText, DefenderCardHandView>();
    design.Register<RotationRegenerationManaGearView, ManaGearRotation, AttackerManaView, ManaInfoTextView,
                    ManaRegenerationMalusGear, ManaRegenerationMalusView>();
    design.RegisterForDevelopment<RotatingManaGearView>();
}

void clash::hand::Bind(engine::Container& fight) {
    fight.Single<SFL::Clashes::CardDragService>();
    fight.Single<SFL::Clashes::CardDropReporter>();
}
