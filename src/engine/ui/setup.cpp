#include "setup.hpp"

#include "adjusters.hpp"
#include "bars.hpp"
#include "drop_down.hpp"
#include "engine/core/application.hpp"
#include "engine/core/clipboard.hpp"
#include "engine/design/register.hpp"
#include "engine/net/http.hpp"
#include "image.hpp"
#include "interface.hpp"
#include "label.hpp"
#include "particles.hpp"
#include "picture.hpp"
#include "scroll_view.hpp"
#include "show_hide.hpp"
#include "special_adjusters.hpp"
#include "text_input.hpp"

namespace engine {

void Read(Reader& reader, const Value& value, Edges& target) {
    if (!value.IsList) {
        Read(reader, value, target.Left);
        target = {target.Left, target.Left, target.Left, target.Left};
    } else if (value.Parts.size() == 4) {
        float* edge = &target.Left;
        for (const auto& [key, part] : value.Parts) Read(reader, part, *edge++);
    } else reader.Mistake(value, "left, top, right and bottom are needed, or one number for all");
}

// Reads the forms in which design data write a Rect.
class RectReader {
public:
    RectReader(Reader& reader, Rect& rect) : _reader(reader), _rect(rect) {}

    void Read(const Value& value) {
        if (value.IsList) return readList(value);
        Names known;
        const auto find = [&](const char* name) {
            known.push_back(name);
            return value.Find(name);
        };
        const auto exact = [&](const char* name, glm::vec2& target) {
            if (const Value* part = find(name)) engine::Read(_reader, *part, target);
        };
        exact("AnchorMin", _rect._anchorMin);
        exact("AnchorMax", _rect._anchorMax);
        exact("Pivot", _rect._pivot);
        exact("SizeDelta", _rect._sizeDelta);
        exact("AnchoredPosition", _rect._anchoredPosition);
        hang(0, find("left"), find("right"), find("width"));
        hang(1, find("bottom"), find("top"), find("height"));
        for (const auto& [key, part] : value.Parts) _reader.Expect(part, "field", key, known);
    }

private:
    void readList(const Value& value) {
        if (value.Parts.size() != 4) return _reader.Mistake(value, "left, top, width and height are needed");
        hang(0, &value.Parts[0].second, nullptr, &value.Parts[2].second);
        hang(1, nullptr, &value.Parts[1].second, &value.Parts[3].second);
    }

    // Sets one axis by the distances to its lower and upper end, and by the length. Two of these are enough. If a user
    // of a template adds a third one, the oldest is ignored.
    void hang(int axis, const Value* toLower, const Value* toUpper, const Value* length) {
        if (!toLower && !toUpper && !length) return;
        if (toLower && toUpper && length) *std::min({&toLower, &toUpper, &length}, isOlder) = nullptr;
        float lower = 0, upper = 0, size = 0;
        if (toLower) engine::Read(_reader, *toLower, lower);
        if (toUpper) engine::Read(_reader, *toUpper, upper);
        if (length) engine::Read(_reader, *length, size);
        else size = -lower - upper;

        const float anchor = toLower ? 0 : toUpper ? 1 : 0.5f;
        _rect._anchorMin[axis] = length ? anchor : 0;
        _rect._anchorMax[axis] = length ? anchor : 1;
        _rect._sizeDelta[axis] = size;
        const float start = !length || toLower ? lower : toUpper ? -upper - size : -size / 2;
        _rect._anchoredPosition[axis] = start + _rect._pivot[axis] * size;
    }
    // Both values are parts of one list, which has the order in which they were written.
    static bool isOlder(const Value** a, const Value** b) { return *a < *b; }

    Reader& _reader;
    Rect& _rect;
};

void Read(Reader& reader, const Value& value, Rect& target) { RectReader(reader, target).Read(value); }

void Read(Reader& reader, const Value& value, Anchoring& target) {
    Rect rect;
    Read(reader, value, rect);
    target = {rect.AnchorMin(), rect.AnchorMax(), rect.Pivot(), rect.SizeDelta(), rect.AnchoredPosition()};
}

static void checkClips(Reader& reader, const Value& user, Node& root, std::initializer_list<Ref<const Clip>> clips) {
    for (const Ref<const Clip>& clip : clips)
        if (clip) CheckClip(reader, user, *clip, root);
}

static void Read(Reader& reader, const Value& value, Toggle& target) {
    Read<Toggle>(reader, value, target);
    checkClips(reader, value, target.Owner(), {target.Checking, target.Unchecking});
}

static void Read(Reader& reader, const Value& value, ShowHide& target) {
    Read<ShowHide>(reader, value, target);
    checkClips(reader, value, target.Owner(), {target.In, target.Out});
    for (const auto& other : target.Owner().Components())
        if (other.get() != &target && Fits<CanvasGroup>(other.get()))
            reader.Mistake(value, "it is the CanvasGroup of its node; there cannot be a second one");
}

// Reports values that would have no effect.
static void Read(Reader& reader, const Value& value, OrientationValues& target) {
    Read<OrientationValues>(reader, value, target);
    if (value.Find("_target")) return;
    const Node& node = target.Owner();
    const struct {
        const char *Field, *Needed;
        bool IsThere;
    } needs[] = {
        {"Active", "\"active\" that is not false, or it would never start", node.IsSwitchedOn()},
        {"Sprite", "Image", node.Get<Image>() != nullptr},
        {"Align", "Label or group", node.Get<Label>() || node.Get<LayoutGroup>()},
        {"Spacing", "HorizontalGroup or VerticalGroup", node.Get<LineGroup>() != nullptr},
        {"Padding", "group", node.Get<LayoutGroup>() != nullptr},
        {"Columns", "VerticalGroup or GridGroup", node.Get<VerticalGroup>() || node.Get<GridGroup>()},
        {"PreferredWidth", "LayoutElement", node.Get<LayoutElement>() != nullptr},
        {"IgnoresLayout", "LayoutElement", node.Get<LayoutElement>() != nullptr},
        {"AspectMode", "AspectFit", node.Get<AspectFit>() != nullptr},
        {"IsWide", "Block", node.Get<Block>() != nullptr},
    };
    for (const char* orientation : {"Landscape", "Portrait"})
        if (const Value* values = value.Find(orientation))
            for (const auto& each : needs)
                if (const Value* field = values->Find(each.Field); field && !each.IsThere)
                    reader.Mistake(*field, std::string("its node needs a ") + each.Needed);
}

static void Read(Reader& reader, const Value& value, ScrollView& target) {
    Read<ScrollView>(reader, value, target);
    if (!value.Find("Content")) reader.Mistake(value, "its Content is needed");
}

void ui::Bind(Container& context) {
    context.Single<Layouts>();
    context.Single<Interface>();
    context.Single<OrientationStateChecker>();
    context.Single<Sheets>();
    context.Single<Sprites>();
    context.Single<Letters>();
    context.Single<ParticleChance>();
    context.Single<Clipboard>();
    context.Single<Pointers>();
    context.Single<Pictures>();
}

void ui::Register(Design& design) {
    design.Register<Rect, Canvas, Block, CanvasGroup, Mask, OrientationValues>();
    design.Register<HorizontalGroup, VerticalGroup, GridGroup, LayoutElement, ContentSize, AspectFit>();
    design.Register<Font, TextMarkup, Image, Label>();
    design.Register<ParticleSystem>();
    design.Register<OrientationStateDelayedRectTransformDeltaSizeAdjuster>();
    design.RegisterForDevelopment<OrientationStateComponentActivator, OrientationStateDelayedTransformParentAdjuster,
                                  OrientationStateParticleSystemRestarter, OrientationStateConstantChildrenDistributer,
                                  SetScrollBarValueOne>();
    design.Register<Button, Toggle, ToggleGroup, DropDown, Slider, Bar, TextInput, ScrollView, ShowHide, Picture>();
    design.MayLack<Font>({"Fallback"});
    design.MayLack<TextStyle>({"Markup"});
    design.MayLack<Button>({"Frame"});
    design.MayLack<Toggle>({"Checking", "Unchecking", "Group"});
    design.MayLack<ShowHide>({"In", "Out"});

    // The opacity of a node also fades everything beneath it.
    const auto opacity = [](const Component& part) {
        const CanvasGroup* group = part.Owner().Get<CanvasGroup>();
        return group ? group->Alpha : 1;
    };
    const auto setOpacity = [](Component& part, float alpha) { CanvasGroup::In(part.Owner()).Alpha = alpha; };
    design.Animated.Add<CanvasGroup>("opacity", &CanvasGroup::Alpha);
    design.Animated.Add<Graphic>("opacity", opacity, setOpacity);
    design.Animated.Add<Rect>("opacity", opacity, setOpacity);
    design.Animated.Add<Graphic>("colour", &Graphic::Tint);
    design.Animated.Add<Image>("fill", &Image::Fill);
    design.Animated.Add<Rect>("size", &Rect::Size, &Rect::SetSize);
    design.Animated.Add<Rect>("anchoredPosition", &Rect::AnchoredPosition, &Rect::SetAnchoredPosition);

    // Moves a rectangle by shares of its own size: with [0, -1] a sheet of any height leaves the screen.
    const auto shift = [](const Rect& rect) {
        return glm::vec2(rect.Owner().Motion().Position) / glm::max(rect.Size(), 1.f);
    };
    const auto setShift = [](Rect& rect, glm::vec2 shares) {
        Placement motion = rect.Owner().Motion();
        motion.Position = {shares * rect.Size(), 0};
        rect.Owner().SetMotion(motion);
    };
    design.Animated.Add<Rect>("shift", shift, setShift);
}

}
