#include "vip_views.hpp"

#include "engine/ui/orientation.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/shop_sections.hpp"
#include "shop/membership.hpp"

void VIPProgressBar::Construct(const VIPService& vip, const ConfigService& config) {
    _vip = &vip;
    _config = &config;
}

void VIPProgressBar::OnStart() {
    Keep(_vip->Points.Watch({this, &VIPProgressBar::show}));
    _bar->SetValueAtOnce(_bar->Value());
}

void VIPProgressBar::show() {
    const std::vector<VIPLevel>& levels = Section<VIPConfig>(*_config).levels;
    const int points = _vip->Points;
    const int level = _vip->Level();
    const int next = std::min<int>(level + 1, levels.size() - 1);
    const int from = levels.at(level).points;
    const int to = levels.at(next).points;
    _levelText->SetParameters(level);
    _pointsText->SetText(next > level ? Format("{0} / {1}", points, to) : ToText(points));
    _bar->SetValue(to > from ? float(points - from) / (to - from) : 1);
    if (_nextLevelText) (*_nextLevelText)->SetText(ToText(next));
}

void VIPInfoElement::Construct(const ConstructionData& data, const VIPService& vip, const ConfigService& config) {
    _level = data.Level;
    _pointsText->SetText(ToText(Section<VIPConfig>(config).levels.at(_level).points));
    Keep(vip.Points.Watch([this, &vip] { _ownMark->SetActive(vip.Level() == _level); }));
}

static int vipLevelOfRow(const engine::Node& part) {
    return engine::Ref(part.GetAbove<VIPInfoElement>())->TargetVIPLevel();
}

void LocalizeVIPLevel::OnCreated() { _text->SetParameters(vipLevelOfRow(Owner())); }

void LocalizeVIPUses::OnCreated() { _text->SetParameters(_vip->GetUses(_type, vipLevelOfRow(Owner()))); }

void VIPInfoPopup::Construct(const VIPService& vip, const ConfigService& config,
                             engine::OrientationStateChecker& orientation) {
    _vip = &vip;
    _levels = Section<VIPConfig>(config).levels.size();
    Keep(orientation.OnDeviceOrientationChange.Subscribe({this, &VIPInfoPopup::scrollToOwnLevel}));
}

void VIPInfoPopup::OnStart() {
    for (int level = 0; level < _levels; ++level)
        _row.Create(_list->Content->Owner(), VIPInfoElement::ConstructionData{level});
    scrollToOwnLevel();
}

void VIPInfoPopup::scrollToOwnLevel() {
    _list->Content->LayOutNow();
    // Scrolls so that the rows beside it are visible, too.
    const float share = float(_vip->Level() - 1) / std::max(_levels - 3, 1);
    _list->SetVerticalPosition(1 - std::clamp(share, 0.f, 1.f));
}
