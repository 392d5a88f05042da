#pragma once
#include "engine/core/node.hpp"
#include "engine/platform/device_info.hpp"
#include "shell/texts/localize.hpp"

// Keeps its node in front of its siblings, including those that are added later.
class UIAlwaysOnTop : public engine::Component {
    void OnFrame(float) override {
        engine::Node& parent = *Owner().Parent();
        if (parent.Children().back().get() != &Owner()) Owner().SetParent(parent);
    }
    DESCRIBE(UIAlwaysOnTop, ())
};

// Shows the version of the game in the text of its node.
class GameVersionLocalizable : public engine::Component {
public:
    void Construct(const engine::DeviceInfo& device) { _text->SetParameters(device.GameVersion); }

private:
    engine::Ref<Localize> _text;
    DESCRIBE(GameVersionLocalizable, (_text))
};
