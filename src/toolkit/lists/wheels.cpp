#include "wheels.hpp"

#include <ranges>

#include "engine/core/characters.hpp"
#include "shell/texts/localize.hpp"

void WheelItem::SetValue(const std::string& value) {
    _value = value;
    show(value);
}

void WheelItemName::show(const std::string& id) { _output->Show({id}); }

void WheelControl::Construct() {
    if (_carousel) return;
    _carousel = Owner().GetAll<Carousel>().at(0);
    engine::LogWarning("Uninitialized field of type VerticalScrollSnap in WheelControl");
}

void WheelControl::InitializeWheel(std::vector<std::string> values, const std::string& initialValue) {
    _values = std::move(values);
    if (!initialValue.empty()) SelectedValue = initialValue;
    if (!_values.empty()) {
        const auto middle = _values.begin() + (_values.size() - 1) / 2;
        const auto selected = std::ranges::find(_values, SelectedValue);
        if (selected != _values.end()) std::iter_swap(selected, middle);
        SelectedValue = *middle;
    }

    Carousel& carousel = **_carousel;
    for (const auto& former : carousel.Items()) former->Owner().Destroy();
    CarouselItems items;
    for (const std::string& value : _values | std::views::reverse) {
        WheelItem& item = _itemPrefab.Create(carousel.Content().Owner());
        item.SetValue(value);
        items.push_back(&engine::Rect::In(item.Owner()));
    }
    carousel.SetItems(items.empty() ? glm::vec2(0) : items.front()->Size(), items);
}

void WheelControl::OnSelectionChangeEnd(engine::Ref<engine::Rect> item) {
    SelectedValue = item->Owner().GetAll<WheelItem>().at(0)->GetValue();
    OnValueChanged(SelectedValue);
}

void WheelControlImage::InitializeSpriteByName(const std::string& imageName) {
    const auto found =
        std::ranges::find(_values, engine::ToLower(imageName), [](const auto& name) { return engine::ToLower(name); });
    SelectedValue = found == _values.end() ? "" : *found;
}

void Wheel::OnStart() {
    forward(WheelControlName.Get(), "WheelControlName", OnNameChanged);
    forward(WheelControlSurname.Get(), "WheelControlSurname", OnSurnameChanged);
    forward(WheelControlImage.Get(), "WheelControlImage", OnImageChanged);
}

void Wheel::forward(WheelControl* control, const std::string& name, const engine::Event<std::string>& event) {
    if (!control) return engine::LogError(name + " not initialized in Wheel");
    _changes.push_back(control->OnValueChanged.Subscribe([&event](const std::string& value) { event(value); }));
}
