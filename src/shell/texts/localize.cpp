#include "localize.hpp"

void Localize::Construct(Localizer& localizer) {
    _localizer = &localizer;
    _otherTexts = localizer.OnLocalizerReady.Subscribe({this, &Localize::DoLocalize});
    DoLocalize();
}

void Localize::DoLocalize() {
    if (!_localizer || key.Name.empty()) return;  // a view above it may speak before its Construct
    std::vector<std::string> filled;
    for (const TextId& parameter : parameters) filled.push_back(_localizer->Localize(parameter.Name));
    _text->SetText(_localizer->LocalizeWith(key.Name, std::move(filled)));
}
