/*
 * Opens the popups that many screens share and fills them with their data. CommonPopups picks a
 * template by its name and passes it to the PopupHandler along with the data, from which the popup
 * sets its texts and icons in Construct. A list popup only keeps a pointer to its precursors there
 * and creates the rows in OnStart, so the precursors must live until then.
 */
#include "common_popups.hpp"

#include "engine/core/application.hpp"

using namespace engine;
using Popup = Template<PopupViewModel>;

PopupViewModel& CommonPopups::ShowAdvice(Advice advice) {
    return _popups.Show(Popup{"AdvicePopup"}, std::move(advice));
}

PopupViewModel& CommonPopups::ShowNoManagerInBossTown(BossTownType type) {
    switch (type) {
        case BossTownType::GrasSettingBoss:
            return ShowAdvice(Advice::NoManagerInDragonBossTown);
        case BossTownType::TropicsSettingBoss:
            return ShowAdvice(Advice::NoManagerInTropicalSettingBossTown);
        default:
            throw std::invalid_argument("There is no case defined for BossTownType: " + NameOf(type));
    }
}

PopupViewModel& CommonPopups::ShowInfoText(TextId header, TextId content, SpriteName icon) {
    return _popups.Show(Popup{"InfoTextPopup"}, InfoTextPopup::ConstructionData{header, content, icon});
}

PopupViewModel& CommonPopups::ShowBuildProducerFirst(std::vector<Precursor> precursors) {
    return _popups.Show(Popup{"BuildProducerFirst"}, std::move(precursors));
}

PopupViewModel& CommonPopups::ShowBuildTownsFirst(const std::vector<std::string>& towns) {
    std::vector<Precursor> precursors;
    // Just the name is set, so the row shows the default icon, and Level stays 0, which hides the
    // level text.
    for (const std::string& town : towns) precursors.push_back({.Name = {town}});
    return _popups.Show(Popup{"BuildTownsFirst"}, std::move(precursors));
}

void InfoTextPopup::Construct(const ConstructionData& data) {
    _header->Show(data.HeaderTextId);
    _content->Show(data.ContentTextId);
    _icon->Sprite = data.Icon;
}

void ListPopupEntry::Construct(const Precursor& precursor) {
    _name->Show(precursor.Name);
    _icon->Sprite = {precursor.Icon};
    _level->SetParameters(precursor.Level);
    _level->Owner().SetActive(precursor.Level > 0);
}

void TranslatedListPopupViewModel::OnStart() {
    // Three precursors get _entry, _otherEntry and _entry again. An empty list creates no rows.
    for (std::size_t row = 0; row < _precursors->size(); ++row)
        (row % 2 ? _otherEntry : _entry).Create(*_entryContainer, (*_precursors)[row]);
}

void ExitGamePopupViewModel::QuitApplication() { _application->Quit(); }
