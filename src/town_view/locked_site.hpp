#pragma once
#include "engine/motion/timeline.hpp"
#include "shell/texts/localize.hpp"

class InputHandler;

// The site of a building that is not unlocked yet. It cannot be selected; a tap shows the level that the town must
// reach.
class LockedSite : public engine::Component {
public:
    void Construct(InputHandler& input);

private:
    void onTap(engine::Node* tapped);

    engine::Ref<Localize> _text;
    engine::Ref<engine::Timeline> _refusal;
    DESCRIBE(LockedSite, (_text, _refusal))
};
