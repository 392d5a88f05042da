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

// Its value is the id of a text.
class WheelItemName : public WheelItem {
    void show(const std::string& id) override;
    engine::Ref<Localize> _output;
    DESCRIBE(WheelItemName, (_output))
};

// Its value is the name of a sprite.
class WheelItemImage : public WheelItem {
    void show(const std::string& sprite) override { _output->Sprite = {sprite}; }
    engine::Ref<engine::Image> _output;
    DESCRIBE(WheelItemImage, (_output))
};

// Fills a carousel with one item for each value, and tells the value on which it comes to rest.
class WheelControl : public engine::Component {
public:
    void Construct();

    // The initial value stands in the middle; without one, the value that is there is selected.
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
    void InitializeSpriteByName(const std::string& imageName);  // whatever the case of its letters

private:
    DESCRIBE(WheelControlImage, (), WheelControl)
};

// The three wheels on which a player puts name and portrait together.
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
