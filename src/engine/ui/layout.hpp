#pragma once
#include "engine/core/container.hpp"
#include "engine/core/describe.hpp"
#include "rect.hpp"

namespace engine {

enum class Align { UpperLeft, Upper, UpperRight, Left, Centre, Right, LowerLeft, Lower, LowerRight };
BOOST_DESCRIBE_ENUM(Align, UpperLeft, Upper, UpperRight, Left, Centre, Right, LowerLeft, Lower, LowerRight)

// Free room at the edges. Design data write one number for all, or [left, top, right, bottom].
struct Edges {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;
};

// Lays out what has changed, once a frame: after all late frames, before the routines that wait for the end of the
// frame.
class Layouts : public Hooks {
public:
    void Add(Rect& rect) { _waiting.push_back(&rect); }
    void Update();

private:
    void LastTick(float) override { Update(); }
    std::vector<Ref<Rect>> _waiting;
};

// Places the rectangles beneath its own, in the order of their nodes. They keep a size that was set. Otherwise they get
// the size of their contents, and a share of the free room. After changing a field at run time, call
// Rect::AskForLayout.
class LayoutGroup : public Component {
public:
    void Construct() { Rect::In(Owner()).Has.Layout = this; }

    virtual Wish Measure(int axis) = 0;
    virtual void Arrange(int axis) = 0;

    Edges Padding;
    engine::Align Align = engine::Align::UpperLeft;

protected:
    std::vector<Rect*> children() const;
    float room(int axis) const;  // the length between the paddings
    float padding(int axis) const;
    float start(int axis, float used) const;  // where contents of this length begin, by the alignment

private:
    void OnEnabled() override;
    void OnDisabled() override;
    DESCRIBE(LayoutGroup, (Padding, Align))
};

// Places rectangles one after the other. In the other direction they fill the group, unless they have a size of their
// own.
class LineGroup : public LayoutGroup {
public:
    float Spacing = 0;
    bool IsEven = false;  // all get the same length, and no room is left

protected:
    explicit LineGroup(int axis) : _axis(axis) {}
    Wish Measure(int axis) override;
    void Arrange(int axis) override;
    std::vector<float> lengths(const std::vector<Wish>& line) const;
    float gaps(std::size_t count) const { return Spacing * std::max<int>(count - 1, 0); }

private:
    int _axis;
    DESCRIBE(LineGroup, (Spacing, IsEven), LayoutGroup)
};

class HorizontalGroup : public LineGroup {
public:
    HorizontalGroup() : LineGroup(0) {}

private:
    DESCRIBE(HorizontalGroup, (), LineGroup)
};

// With several columns, the rectangles fill rows of equal cells. The tallest one of a row gives its height.
class VerticalGroup : public LineGroup {
public:
    VerticalGroup() : LineGroup(1) {}
    int Columns = 1;

private:
    using Row = std::vector<Rect*>;
    Wish Measure(int axis) override;
    void Arrange(int axis) override;
    std::vector<Row> rows() const;
    static Wish heightOf(const Row& row);

    DESCRIBE(VerticalGroup, (Columns), LineGroup)
};

// Places rectangles in rows of equal cells, from the upper left.
class GridGroup : public LayoutGroup {
public:
    glm::vec2 Cell{100};  // canvas units; with a width of 0 the columns share the room
    glm::vec2 Spacing{0};
    int Columns = 0;  // 0: as many as there is room for

private:
    Wish Measure(int axis) override;
    void Arrange(int axis) override;
    int columns() const;
    float length(int axis, int cells) const;

    DESCRIBE(GridGroup, (Cell, Spacing, Columns), LayoutGroup)
};

// Tells the layout around it which size it wants, in place of the size of its contents. Negative values have no effect.
class LayoutElement : public Component {
public:
    void Construct() { Rect::In(Owner()).Has.Element = this; }
    void Correct(Wish& wish, int axis) const;

    float MinWidth = -1, MinHeight = -1;
    float PreferredWidth = -1, PreferredHeight = -1;
    float FlexibleWidth = -1, FlexibleHeight = -1;  // shares of the free room
    bool IgnoresLayout = false;
    bool IsWholeRow = false;  // fills all columns of a VerticalGroup

private:
    DESCRIBE(LayoutElement, (MinWidth, MinHeight, PreferredWidth, PreferredHeight, FlexibleWidth, FlexibleHeight,
                             IgnoresLayout, IsWholeRow))
};

// Sets the size of its own rectangle.
class SizeKeeper : public Component {
public:
    void Construct() { Rect::In(Owner()).Has.Keeper = this; }
    virtual void Keep(Rect& rect, int axis) = 0;
    virtual bool Keeps(int axis) const = 0;

private:
    void OnEnabled() override { Rect::In(Owner()).AskForLayout(); }
    DESCRIBE(SizeKeeper, ())
};

// Makes its rectangle as large as its contents: the rows of a list, the text of a bubble.
class ContentSize : public SizeKeeper {
public:
    bool Width = false;
    bool Height = true;

private:
    void Keep(Rect& rect, int axis) override;
    bool Keeps(int axis) const override { return axis == 0 ? Width : Height; }
    DESCRIBE(ContentSize, (Width, Height), SizeKeeper)
};

// Keeps its rectangle's width in proportion to the height.
class AspectFit : public SizeKeeper {
public:
    enum class Modes { None, WidthFollowsHeight, HeightFollowsWidth, FitsInside, CoversAll };
    BOOST_DESCRIBE_NESTED_ENUM(Modes, None, WidthFollowsHeight, HeightFollowsWidth, FitsInside, CoversAll)
    Modes Mode = Modes::FitsInside;
    float Ratio = 1;  // width divided by height

private:
    void Keep(Rect& rect, int axis) override;
    bool Keeps(int axis) const override;
    DESCRIBE(AspectFit, (Mode, Ratio), SizeKeeper)
};

}
