#pragma once
#include "carousel.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/image.hpp"

class Localize;

// One entry of a wheel.
class WheelItem : public engine::Component {
public:
    void SetValue(const std::string& value);
    const std::string& GetValue() const { return _value; }

private:
    virtual void show(const std::string& value) = 0;
    std::string _value;
};

// Shows a text; the value is its id.
class WheelItemName : public WheelItem {
    void show(const std::string& id) override;
    engine::Ref<Localize> _output;
    DESCRIBE(WheelItemName, (_output))
};

// Shows a picture; the value is the name of its sprite.
class WheelItemImage : public WheelItem {
    void show(const std::string& sprite) override { _output->Sprite = {sprite}; }
    engine::Ref<engine::Image> _output;
    DESCRIBE(WheelItemImage, (_output))
};

// Fills a carousel with one item for each value, and reports the value on which it stops.
class WheelControl : public engine::Component {
public:
    void Construct();

    // Puts the initial value into the middle; if that is empty, the value that was selected before. If the wheel lacks
    // the value, the one in the middle is selected.
    void InitializeWheel(std::vector<std::string> values, const std::string& initialValue);
    void OnSelectionChangeEnd(engine::Ref<engine::Rect> item);

    std::string SelectedValue;
    engine::Event<std::string> OnValueChanged;

protected:
    std::vector<std::string> _values;

private:
    std::optional<engine::Ref<Carousel>> _carousel;
    engine::Template<WheelItem> _itemPrefab;
    DESCRIBE(WheelControl, (_carousel, _itemPrefab, OnSelectionChangeEnd))
};

// A wheel of sprites.
class WheelControlImage : public WheelControl {
public:
    void InitializeSpriteByName(const std::string& imageName);  // ignores upper and lower case

private:
    DESCRIBE(WheelControlImage, (), WheelControl)
};

// The three wheels on which the player chooses name and portrait.
class Wheel : public engine::Component {
public:
    engine::Ref<WheelControl> WheelControlName, WheelControlSurname;
    engine::Ref<::WheelControlImage> WheelControlImage;
    engine::Event<std::string> OnNameChanged, OnSurnameChanged, OnImageChanged;

private:
    void OnStart() override;
    void forward(WheelControl* control, const std::string& name, const engine::Event<std::string>& event);

    std::vector<engine::Subscription> _changes;
    DESCRIBE(Wheel, (WheelControlName, WheelControlSurname, WheelControlImage))
};
