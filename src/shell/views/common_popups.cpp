#include "common_popups.hpp"

#include "engine/application.hpp"

using namespace engine;
using Popup = Template<PopupViewModel>;

PopupViewModel& CommonPopups::ShowAdvice(Advice advice) {
    return _popups.Show(Popup{"AdvicePopup"}, std::vector{TextId{"advisor." + NameOf(advice)}});
}

PopupViewModel& CommonPopups::ShowInfoText(TextId header, TextId content) {
    return _popups.Show(Popup{"InfoTextPopup"}, std::vector{std::move(header), std::move(content)});
}

PopupViewModel& CommonPopups::ShowBuildProducerFirst(std::vector<Precursor> precursors) {
    return _popups.Show(Popup{"BuildProducerFirst"}, std::move(precursors));
}

PopupViewModel& CommonPopups::ShowBuildTownsFirst(std::vector<Precursor> precursors) {
    return _popups.Show(Popup{"BuildTownsFirst"}, std::move(precursors));
}

void InfoTextPopup::Construct(const std::vector<TextId>& texts) {
    for (std::size_t i = 0; i < _labels.size(); ++i) _labels[i]->Show(texts.at(i));
}

void ListPopupEntry::Construct(const Precursor& precursor) {
    _name->Show(precursor.Name);
    _icon->Sprite = {precursor.Icon};
    _level->SetParameters(precursor.Level);
    _level->Owner().SetActive(precursor.Level > 0);
}

void TranslatedListPopupViewModel::OnStart() {
    for (const Precursor& precursor : *_precursors) _entry.Create(*_entryContainer, precursor);
}

void ExitGamePopupViewModel::QuitApplication() { _application->Quit(); }
