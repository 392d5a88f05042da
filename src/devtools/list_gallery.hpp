#pragma once
// Components that only the gallery's samples of lists, wheels and grids need.
#include "engine/core/shape_random.hpp"
#include "engine/ui/special_adjusters.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "toolkit/lists/carousel.hpp"
#include "toolkit/lists/paged_list.hpp"
#include "toolkit/lists/wheel_picker.hpp"
#include "toolkit/pictures/player_picture.hpp"

struct AsyncScrollerItemArgs {
    engine::Colour Color{1};
    std::string Name;
    float HeightOffset = 0;
    std::string Picture;  // key of the picture
};

// A sample row with its own colour, height and picture.
class AsyncScrollerItem : public AsyncItem<AsyncScrollerItemArgs> {
    void OnCreated() override { _initialHeight = engine::Rect::In(Owner()).Size().y; }
    void show(const AsyncScrollerItemArgs& value) override;

    engine::Ref<engine::Image> _background;
    engine::Ref<engine::Label> _text, _key;
    engine::Ref<PlayerPicture> _picture;
    float _initialHeight = 0;
    DESCRIBE(AsyncScrollerItem, (_background, _text, _key, _picture))
};

// Creates sample rows. Like a server, it takes some time, and fails now and then.
class AsyncScrollerItemLoader : public AsyncLoader<AsyncScrollerItemArgs> {
public:
    using Page = std::vector<AsyncScrollerItemArgs>;
    void LoadItems(int startIndex, int number, engine::Callback<Page> succeeded, engine::Callback<> failed) override;

private:
    engine::Routine answer(int startIndex, int number, engine::Callback<Page> succeeded, engine::Callback<> failed);
    AsyncScrollerItemArgs makeUp(int index);

    float successChance = 1;
    float _seconds = 3;
    int _count = std::numeric_limits<int>::max();
    std::vector<std::string> _pictures;  // used in turn for the rows
    engine::ShapeRandom _random{1};
    DESCRIBE(AsyncScrollerItemLoader, (successChance, _seconds, _count, _pictures))
};

// The sample list. It shows how many values it has, and how many nodes it uses for them.
class GalleryPagedList : public VerticalAsyncScroller<AsyncScrollerItemArgs> {
    void OnLateFrame(float) override;

    engine::Ref<engine::Label> _status;
    DESCRIBE(GalleryPagedList, (_status), VerticalAsyncScroller<AsyncScrollerItemArgs>)
};

// A sample item of a carousel.
class CarouselItem : public engine::Component {
public:
    void Construct(const engine::Colour& colour) { _image->Tint = colour; }

private:
    engine::Ref<engine::Image> _image;
    DESCRIBE(CarouselItem, (_image))
};

// Fills the sample pickers and the sample carousel, and shows which values are chosen.
class GalleryWheels : public engine::Component {
    void OnStart() override;
    void fillCarousel();

    std::vector<std::string> _texts;
    std::vector<engine::SpriteName> _sprites;
    std::vector<engine::Colour> _colours;
    engine::Ref<WheelStringPicker> _textPicker;
    engine::Ref<WheelImagePicker> _imagePicker;
    engine::Ref<WheelColorPicker> _colourPicker;
    engine::Ref<engine::Label> _text;
    engine::Ref<engine::Image> _image, _colour;
    engine::Ref<Carousel> _carousel;
    engine::Template<CarouselItem> _carouselItem;
    DESCRIBE(GalleryWheels, (_texts, _sprites, _colours, _textPicker, _imagePicker, _colourPicker, _text, _image,
                             _colour, _carousel, _carouselItem))
};

// An element that is sorted by its number.
class GalleryNumber : public engine::Component, public engine::IIndexedElement {
public:
    int Index() const override { return _number; }

private:
    int _number = 0;
    DESCRIBE(GalleryNumber, (_number))
};

// Shoots some particles from the left end of a row to the right one.
class GalleryShooter : public engine::Component {
public:
    void Shoot() { _spawner->Spawn({-_reach, 0}, {_reach, 0}, 12); }

private:
    engine::Ref<ParticleSpawner> _spawner;
    float _reach = 360;
    DESCRIBE(GalleryShooter, (_spawner, _reach, Shoot))
};

// Creates a copy of a template when Spawn is called.
class GallerySpawner : public engine::Component {
public:
    void Spawn() { _template.Create(Owner()); }

private:
    engine::Template<engine::Node> _template;
    DESCRIBE(GallerySpawner, (_template, Spawn))
};
