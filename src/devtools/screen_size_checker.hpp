#pragma once
#include <cmath>

#include "engine/ui/label.hpp"
#include "engine/ui/orientation.hpp"
#include "foundation/text_tools.hpp"

// Shows the diagonal of the screen in inches, and whether the game treats the device as a phone or as a tablet.
class ScreenSizeChecker : public engine::Component {
public:
    void Construct(engine::OrientationStateChecker& screen) {
        const auto write = [this, &screen] {
            _text->SetText(ToText(std::round(screen.DiagonalSize() * 100.0) / 100) + " inches" +
                           (screen.IsTabletSize() ? " [TABLET]" : " [PHONE]"));
        };
        Keep(screen.OnDeviceSizeChange.Subscribe(write));
        write();
    }

private:
    engine::Ref<engine::Label> _text;
    DESCRIBE(ScreenSizeChecker, (_text))
};
