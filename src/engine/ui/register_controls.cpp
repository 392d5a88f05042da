#include "bars.hpp"
#include "drop_down.hpp"
#include "engine/core/application.hpp"
#include "engine/core/clipboard.hpp"
#include "engine/design/register.hpp"
#include "engine/net/http.hpp"
#include "interface.hpp"
#include "picture.hpp"
#include "scroll_view.hpp"
#include "show_hide.hpp"
#include "text_input.hpp"

namespace engine {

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

static void Read(Reader& reader, const Value& value, ScrollView& target) {
    Read<ScrollView>(reader, value, target);
    if (!value.Find("Content")) reader.Mistake(value, "its Content is needed");
}

void BindControls(Container& context) {
    context.Single<Clipboard>();
    context.Single<Pointers>();
    context.Single<Pictures>();
}

void RegisterControls(Design& design) {
    design.Register<Button, Toggle, ToggleGroup, DropDown, Slider, Bar, TextInput, ScrollView, ShowHide, Picture>();

    // A node fades with all that is beneath it.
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

    // Its "position" in shares of its own size: by [0, -1] a sheet of any height leaves the screen.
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
