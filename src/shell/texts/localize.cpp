#include "localize.hpp"

#include "foundation/dev_debug.hpp"

void Localize::Construct(Localizer& localizer) {
    _localizer = &localizer;
    const auto refresh = [this] {
        if (!key.Name.empty() && !IsDestroyed()) DoLocalize();  // many a label gets its key later, or none at all
    };
    Keep(localizer.OnLocalizerReady.Subscribe(refresh));
    refresh();
}

void Localize::DoLocalize() {
    if (key.Name.empty()) return DevDebug::LogWarning("Localize - No key set on object " + Owner().Name + "!");
    if (!_localizer) return;  // a view above it may speak before its Construct
    std::vector<std::string> filled;
    for (const TextId& parameter : parameters) filled.push_back(_localizer->Localize(parameter.Name));
    _text->SetText(_localizer->LocalizeWith(key.Name, std::move(filled)));
}
