#pragma once
// What a tester has written into the fields of a panel.
#include <charconv>

#include "engine/platform/device_info.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/text_input.hpp"
#include "foundation/formatting.hpp"

using InputRef = engine::Ref<engine::TextInput>;

// A whole number, and nothing else.
inline std::optional<int> NumberIn(const InputRef& field) {
    const std::string& text = field->Text();
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// As people write a day where the device's language is spoken.
inline std::string DatePatternOf(const engine::DeviceInfo& device) {
    return device.Language == "en" ? "MM/dd/yyyy" : DatePattern;
}
