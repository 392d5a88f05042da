#pragma once
// Functions that read the text fields of a panel.
#include <charconv>

#include "engine/platform/device_info.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/text_input.hpp"
#include "foundation/formatting.hpp"

using InputRef = engine::Ref<engine::TextInput>;

// Returns the whole number in a field, or nothing if the field contains anything else.
inline std::optional<int> NumberIn(const InputRef& field) {
    const std::string& text = field->Text();
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// The date format that is usual in the device's language.
inline std::string DatePatternOf(const engine::DeviceInfo& device) {
    return device.Language == "en" ? "MM/dd/yyyy" : DatePattern;
}
