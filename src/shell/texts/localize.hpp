#pragma once
#include "engine/ui/label.hpp"
#include "localizer.hpp"

// Shows a translated text in its label, also after the language was changed. "Words" of the kit has one, and so have
// all its titles and buttons:
//     { "name": "Level", "use": "Words", "text": "town.level" }
//     _level->SetParameters(TextId{town.nameLocalisationKey}, 12);     // "{0} has reached level {1}"
// Without a key it does not change the label.
class Localize : public engine::Component {
public:
    void Construct(Localizer& localizer);

    // A parameter is a number, a text that is shown unchanged, or a TextId, which is translated.
    template <class... Args> void SetParameters(const Args&... values) { Show(key, values...); }
    template <class... Args> void Show(const TextId& id, const Args&... values) {
        key = id;
        parameters = {asParameter(values)...};
        DoLocalize();
    }
    void DoLocalize();

private:
    static TextId asParameter(const TextId& id) { return id; }
    static TextId asParameter(const auto& value) { return {'=' + ToText(value)}; }

    TextId key;
    std::vector<TextId> parameters;
    engine::Ref<engine::Label> _text;
    const Localizer* _localizer = nullptr;
    DESCRIBE(Localize, (key, parameters, _text))
};
