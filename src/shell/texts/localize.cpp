#include "localize.hpp"

#include "foundation/dev_debug.hpp"

void Localize::Construct(Localizer& localizer) {
    _localizer = &localizer;
    const auto refresh = [this] {
        if (!key.Name.empty() && !IsDestroyed()) DoLocalize();  // some labels get their key later, or never
    };
    Keep(localizer.OnLocalizerReady.Subscribe(refresh));
    refresh();
}

void Localize::DoLocalize() {
    if (key.Name.empty()) return DevDebug::LogWarning("Localize - No key set on object " + Owner().Name + "!");
    if (!_localizer) return;  // a view above this component may set the text before Construct was called
    std::vector<std::string> filled;
    for (const TextId& parameter : parameters) filled.push_back(_localizer->Localize(parameter.Name));
    _text->SetText(_localizer->LocalizeWith(key.Name, std::move(filled)));
}
