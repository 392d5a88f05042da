#pragma once
#include "engine/ui/label.hpp"
#include "localizer.hpp"

// Keeps its label in the player's language. The kit's "Words", and so all its titles and buttons, have one:
//     { "name": "Level", "use": "Words", "text": "town.level" }
//     _level->SetParameters(TextId{town.nameLocalisationKey}, 12);     // "{0} has reached level {1}"
// Without a key it leaves the label alone.
class Localize : public engine::Component {
public:
    void Construct(Localizer& localizer);

    // A parameter is a number, a text as it stands, or a TextId, which is translated, too.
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
