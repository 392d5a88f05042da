/*
 * Copies what depends on the language out of the localizer into the device and the number
 * formatting, once when constructed and again whenever the localizer reports new texts.
 */
#pragma once
#include <sstream>

#include "engine/core/container.hpp"
#include "engine/platform/device_info.hpp"
#include "foundation/currency_formatting.hpp"
#include "localizer.hpp"

// Makes amounts, the store, the publisher's pages and the promotions follow the language that the player has chosen.
class ChosenLanguage : public engine::Object, public engine::Hooks {
public:
    ChosenLanguage(Localizer& localizer, engine::DeviceInfo& device)
        : _localizer(localizer),
          _device(device),
          _change(localizer.OnLocalizerReady.Subscribe({this, &ChosenLanguage::apply})) {
        // The localizer loads its first texts in its own constructor, before anybody can
        // subscribe, so that event has to be made up for here.
        apply();
    }

private:
    void apply() {
        _device.Language = _localizer.WantedLanguage();
        CurrencyFormattingService::Point = _localizer.Localize("number.point");
        // The text is split at white space, so it needs one word for each magnitude, in their
        // order.
        std::istringstream magnitudes(_localizer.Localize("number.magnitudes"));
        for (std::string& magnitude : CurrencyFormattingService::Magnitudes) magnitudes >> magnitude;
    }

    const Localizer& _localizer;
    engine::DeviceInfo& _device;
    engine::Subscription _change;
};
