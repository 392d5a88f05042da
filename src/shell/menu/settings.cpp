#include "settings.hpp"

#include "engine/core/application.hpp"
#include "shell/texts/localizer.hpp"

void StandaloneSettingsControl::OnCreated() {
    follow();
    _fullScreenToggle->OnChanged.Add([screen = _screen](bool isOn) { screen->IsFull = isOn; });
}

void StandaloneSettingsControl::follow() { _fullScreenToggle->SetCheckedSilently(_screen->IsFull); }

void LanguageChoice::OnStart() {
    const std::vector<std::string> languages = _localizer->Languages();
    std::vector<std::string> names;
    for (const std::string& language : languages) names.push_back(_localizer->NameOf(language));
    _choice->SetOptions(std::move(names));
    _choice->SetIndex(std::ranges::find(languages, _localizer->Language()) - languages.begin());
    _choice->OnChanged.Add({this, &LanguageChoice::choose});
}

void LanguageChoice::choose(int index) { _localizer->Choose(_localizer->Languages().at(index)); }
