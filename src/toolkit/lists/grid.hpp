#pragma once
#include "engine/core/world.hpp"
#include "engine/ui/adjusters.hpp"

// An element of a UIGrid. Its width is the preferred width of its layout element.
class UIGridElement : public engine::Component {
public:
    float PreferredWidth() const { return _layoutElement->PreferredWidth; }

private:
    engine::Ref<engine::LayoutElement> _layoutElement;
    DESCRIBE(UIGridElement, (_layoutElement))
};

// One row of a UIGrid. The layout of its hook places the elements.
class UIGridRow : public engine::Component {
public:
    void AddRowElement(UIGridElement& element);
    void Clear();                             // destroys the elements
    std::vector<UIGridElement*> SoftClear();  // removes the elements without destroying them
    std::vector<UIGridElement*> RowElements() const;
    float ElementWidthSum() const;

private:
    engine::Ref<engine::Rect> _elementHook;
    std::vector<engine::Ref<UIGridElement>> _rowElements;
    DESCRIBE(UIGridRow, (_elementHook))
};

// Arranges elements of different widths in rows. Each goes to the first row that has enough room. Elements that the
// design data place beneath the grid are arranged when it is created, unless they are switched off.
class UIGrid : public engine::Component {
public:
    void AddElement(UIGridElement& element);
    void Clear();  // keeps the rows
    void SetMaximalRowElementWidthSum(float maxWidth);

private:
    void OnCreated() override;
    UIGridRow& rowFor(const UIGridElement& element);

    engine::Template<UIGridRow> _rowPrefab;
    float _maximalRowElementWidthSum = 800;
    std::vector<engine::Ref<UIGridRow>> _rows;
    DESCRIBE(UIGrid, (_rowPrefab, _maximalRowElementWidthSum, Clear, SetMaximalRowElementWidthSum))
};

// Makes the rows of a UIGrid wider in a wide window.
class OrientationStateDynamicGridAdjuster : public engine::OrientationStateAdjuster {
    void adjust(engine::Orientation orientation) override;

    engine::Ref<UIGrid> _grid;
    float _portaitMaximalWidth = 800, _landscapeMaximalWidth = 800;
    DESCRIBE(OrientationStateDynamicGridAdjuster, (_grid, _portaitMaximalWidth, _landscapeMaximalWidth),
             engine::OrientationStateAdjuster)
};
