#include "engine/design/register.hpp"

#include "adjusters.hpp"
#include "engine/core/application.hpp"
#include "interface.hpp"
#include "particles.hpp"
#include "scroll_view.hpp"
#include "special_adjusters.hpp"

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

// Understands how authors write rectangles.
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

    // The distances to the lower and the upper end of an axis, and the length. Two of them are enough; of three, as
    // they come about where a template is changed, the oldest gives way.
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
    static bool isOlder(const Value** a, const Value** b) { return *a < *b; }  // parts lie in their order

    Reader& _reader;
    Rect& _rect;
};

void Read(Reader& reader, const Value& value, Rect& target) { RectReader(reader, target).Read(value); }

void Read(Reader& reader, const Value& value, Anchoring& target) {
    Rect rect;
    Read(reader, value, rect);
    target = Anchoring::Of(rect);
}

void BindInterface(Container& context) {
    context.Single<Layouts>();
    context.Single<Interface>();
    context.Single<OrientationStateChecker>();
}

void RegisterInterface(Design& design) {
    design.Register<Rect, Canvas, Block, CanvasGroup, Mask, OrientationValues>();
    design.Register<OrientationStateComponentActivator, OrientationStateDelayedTransformParentAdjuster,
                    OrientationStateDelayedRectTransformDeltaSizeAdjuster, OrientationStateParticleSystemRestarter,
                    OrientationStateConstantChildrenDistributer, SetScrollBarValueOne>();
    design.Register<HorizontalGroup, VerticalGroup, GridGroup, LayoutElement, ContentSize, AspectFit>();
}

}
