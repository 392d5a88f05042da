/*
 * Packs elements into rows by their preferred widths. A new element goes to the first row with
 * enough room left, or to a new row, and becomes a child of that row's hook. A changed maximum,
 * which the orientation can trigger, empties the rows and packs the same elements again. Room is
 * summed anew from the living elements each time, so no stored width can become outdated.
 */
#include "grid.hpp"

#include "foundation/text_tools.hpp"

void UIGridRow::AddRowElement(UIGridElement& element) {
    // A second entry would count the width twice. Only this row is searched.
    if (std::ranges::count(RowElements(), &element) > 0)
        throw std::logic_error(Format("The row already contains element {0}", element.Owner().Name));
    _rowElements.push_back(&element);
    element.Owner().SetParent(_elementHook->Owner());
}

void UIGridRow::Clear() {
    for (UIGridElement* element : SoftClear()) element->Owner().Destroy();
}

std::vector<UIGridElement*> UIGridRow::SoftClear() {
    const std::vector<UIGridElement*> elements = RowElements();
    _rowElements.clear();
    return elements;
}

std::vector<UIGridElement*> UIGridRow::RowElements() const {
    std::vector<UIGridElement*> elements;
    // The reference is null if the element was destroyed elsewhere.
    for (const auto& element : _rowElements)
        if (element) elements.push_back(element.Get());
    return elements;
}

float UIGridRow::ElementWidthSum() const {
    float sum = 0;
    for (const UIGridElement* element : RowElements()) sum += element->PreferredWidth();
    return sum;
}

void UIGrid::OnCreated() {
    for (UIGridElement* element : Owner().GetAll<UIGridElement>())
        if (element->Owner().IsSwitchedOn()) AddElement(*element);
}

void UIGrid::AddElement(UIGridElement& element) { rowFor(element).AddRowElement(element); }

UIGridRow& UIGrid::rowFor(const UIGridElement& element) {
    for (const auto& row : _rows)
        if (element.PreferredWidth() <= _maximalRowElementWidthSum - row->ElementWidthSum()) return *row;
    return *_rows.emplace_back(&_rowPrefab.Create(Owner()));
}

void UIGrid::Clear() {
    for (const auto& row : _rows) row->Clear();
}

void UIGrid::SetMaximalRowElementWidthSum(float maxWidth) {
    _maximalRowElementWidthSum = maxWidth;
    std::vector<UIGridElement*> elements;
    // Every row is emptied before the first element is added again, or those still waiting would
    // take up room.
    for (const auto& row : _rows) std::ranges::copy(row->SoftClear(), std::back_inserter(elements));
    for (UIGridElement* element : elements) AddElement(*element);
    for (const auto& row : _rows)
        if (row->RowElements().empty()) row->Owner().Destroy();
    // Relies on references comparing equal to null once their rows are destroyed.
    std::erase(_rows, nullptr);
}

void OrientationStateDynamicGridAdjuster::adjust(engine::Orientation orientation) {
    const bool isLandscape = orientation == engine::Orientation::Landscape;
    _grid->SetMaximalRowElementWidthSum(isLandscape ? _landscapeMaximalWidth : _portaitMaximalWidth);
}
