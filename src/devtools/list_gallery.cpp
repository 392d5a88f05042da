#include "list_gallery.hpp"

#include "foundation/text_tools.hpp"

void AsyncScrollerItem::show(const AsyncScrollerItemArgs& value) {
    Owner().Name = "ITEM " + value.Name;
    _background->Tint = value.Color;
    _text->SetText(value.Name);
    _key->SetText(value.Picture);
    _picture->ShowKey(value.Picture);
    engine::Rect::In(Owner()).SetHeight(_initialHeight + value.HeightOffset);
}

void AsyncScrollerItemLoader::LoadItems(int startIndex, int number, engine::Callback<Page> succeeded,
                                        engine::Callback<> failed) {
    Start(answer(startIndex, number, succeeded, failed));
}

engine::Routine AsyncScrollerItemLoader::answer(int startIndex, int number, engine::Callback<Page> succeeded,
                                                engine::Callback<> failed) {
    co_await engine::Seconds(_seconds);
    Page page;
    for (int index = startIndex; index < std::min(startIndex + number, _count); ++index) page.push_back(makeUp(index));
    if (_random.Next() < successChance) succeeded(page);
    else failed();
}

AsyncScrollerItemArgs AsyncScrollerItemLoader::makeUp(int index) {
    const auto light = [this] { return _random.Between(0.8f, 1); };  // light colours, so that the text is readable
    return {.Color = {light(), light(), light(), 1},
            .Name = Format("Number {0}", index),
            .HeightOffset = _random.Between(-20, 20),
            .Picture = _pictures.empty() ? "" : _pictures[index % _pictures.size()]};
}

void GalleryPagedList::OnLateFrame(float) {
    _status->SetText(Format("{0} values, {1} nodes", Count(), Owner().GetAll<engine::Rect>().size()));
}

void GalleryWheels::OnStart() {
    Keep(_textPicker->OnSelected.Subscribe([this](int, const auto& text) { _text->SetText(text); }));
    Keep(_imagePicker->OnSelected.Subscribe([this](int, const auto& sprite) { _image->Sprite = sprite; }));
    Keep(_colourPicker->OnSelected.Subscribe([this](int, const auto& colour) { _colour->Tint = colour; }));
    _textPicker->Add(_texts);
    _imagePicker->Add(_sprites);
    _colourPicker->Add(_colours);
    fillCarousel();
}

void GalleryWheels::fillCarousel() {
    CarouselItems items;
    for (const engine::Colour& colour : _colours)
        items.push_back(&engine::Rect::In(_carouselItem.Create(_carousel->Content().Owner(), colour).Owner()));
    _carousel->SetItems(items.at(0)->Size(), items);
}
