#pragma once
#include "engine/ui/bars.hpp"
#include "engine/ui/scroll_view.hpp"
#include "engine/ui/special_adjusters.hpp"
#include "foundation/config/kinds.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"

namespace engine {
class OrientationStateChecker;
}
class ConfigService;
class VIPService;

// The player's VIP level, and the progress to the next one.
class VIPProgressBar : public engine::Component {
public:
    void Construct(const VIPService& vip, const ConfigService& config);

private:
    void OnStart() override;
    void show();

    engine::Ref<Localize> _levelText;
    engine::Ref<engine::Label> _pointsText;
    engine::Ref<engine::Bar> _bar;
    std::optional<engine::Ref<engine::Label>> _nextLevelText;  // at the top level it shows that level
    const VIPService* _vip = nullptr;
    const ConfigService* _config = nullptr;
    DESCRIBE(VIPProgressBar, (_levelText, _pointsText, _bar, _nextLevelText))
};

// The row of one VIP level. The player's own level is marked.
class VIPInfoElement : public engine::Component, public engine::IIndexedElement {
public:
    struct ConstructionData {
        int Level = 0;
    };
    void Construct(const ConstructionData& data, const VIPService& vip, const ConfigService& config);
    int TargetVIPLevel() const { return _level; }
    int Index() const override { return _level; }

private:
    engine::Ref<engine::Label> _pointsText;
    engine::Ref<engine::Node> _ownMark;
    int _level = 0;
    DESCRIBE(VIPInfoElement, (_pointsText, _ownMark))
};

// Inserts the VIP level of its row into the text of its node.
class LocalizeVIPLevel : public engine::Component {
    void OnCreated() override;

    engine::Ref<Localize> _text;
    DESCRIBE(LocalizeVIPLevel, (_text))
};

// Inserts the number of daily uses at the VIP level of its row into the text of its node.
class LocalizeVIPUses : public engine::Component {
public:
    void Construct(const VIPService& vip) { _vip = &vip; }

private:
    void OnCreated() override;

    engine::Ref<Localize> _text;
    UsageType _type{};
    const VIPService* _vip = nullptr;
    DESCRIBE(LocalizeVIPUses, (_text, _type))
};

// Lists all VIP levels, and scrolls to the player's own.
class VIPInfoPopup : public PopupViewModel {
public:
    void Construct(const VIPService& vip, const ConfigService& config, engine::OrientationStateChecker& orientation);

private:
    void OnStart() override;
    void scrollToOwnLevel();

    engine::Ref<engine::ScrollView> _list;
    engine::Template<VIPInfoElement> _row;
    const VIPService* _vip = nullptr;
    int _levels = 0;
    DESCRIBE(VIPInfoPopup, (_list, _row), PopupViewModel)
};
