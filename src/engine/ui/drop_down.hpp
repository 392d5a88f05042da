#pragma once
#include "button.hpp"
#include "engine/core/world.hpp"
#include "label.hpp"

namespace engine {

// A button that shows one of several texts, and opens the list of all of them in front of everything on its canvas.
class DropDown : public Button {
public:
    DropDown() { DipSeconds = 0; }

    Ref<Label> Caption;
    Template<Node> List;   // designed with its greatest height; its first layout group gets the rows
    Template<Toggle> Row;  // all labels in it get the text
    Event<int> OnChanged;  // after a change by the player or by code

    const std::vector<std::string>& Options() const { return _options; }
    void SetOptions(std::vector<std::string> options);
    int Index() const { return _index; }
    void SetIndex(int index);  // limited to the existing options

private:
    void OnCreated() override;
    void OnLateFrame(float) override;
    void OnDisabled() override;
    void click() override;
    void fill(Node& rows);
    void place();
    void close();

    std::vector<std::string> _options;
    int _index = 0;
    Ref<Node> _cover;  // holds the open list, and closes it at a tap beside it
    Ref<Rect> _list, _rows;
    DESCRIBE(DropDown, (Caption, List, Row, OnChanged, _options, _index, SetIndex), Button)
};

}
