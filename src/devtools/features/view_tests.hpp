#pragma once
#include "engine/core/input.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/ui/rect.hpp"
#include "feature_test.hpp"
#include "toolkit/lists/wheel_picker.hpp"
#include "toolkit/lists/wheels.hpp"

namespace engine {
class Interface;
class Preferences;
}
class ConfigService;

// Stores on the device which values the wheels of the alias editor show.
class WheelDebug : public engine::Component {
public:
    void Construct(const ConfigService& config, engine::Preferences& preferences);

private:
    void OnStart() override;
    engine::Subscription follow(WheelControl& control, engine::Event<std::string>& changes,
                                std::vector<std::string> values, const std::string& key, engine::Label& label);

    engine::Ref<Wheel> wheel;
    std::vector<std::string> _images;  // names of sprites
    engine::Ref<engine::Label> _textImage, _textName, _textSurname;
    const ConfigService* _config = nullptr;
    engine::Preferences* _preferences = nullptr;
    DESCRIBE(WheelDebug, (wheel, _images, _textImage, _textName, _textSurname))
};

// Creates a user with random values.
class UserSelection : public FeatureTest {
public:
    void RandomizeUser();

private:
    void OnStart() override;
    void show();

    engine::Ref<WheelStringPicker> nameWheel, surnameWheel;
    engine::Ref<WheelImagePicker> imageWheel;
    std::vector<std::string> names{"Ada", "Bela", "Cleo", "Dario", "Edda", "Finn", "Greta", "Hugo", "Ida"};
    std::vector<std::string> surnames{"Brass", "Copper", "Steel", "Tin"};
    std::vector<engine::SpriteName> sprites;
    DESCRIBE(UserSelection, (nameWheel, surnameWheel, imageWheel, names, surnames, sprites, RandomizeUser), FeatureTest)
};

// Shows the vertical distance between a rectangle and its anchor.
class AnchoredPositionDisplay : public engine::Component {
    void OnFrame(float) override;

    engine::Ref<engine::Rect> _transform;
    engine::Ref<engine::Label> _text;
    std::string _template = "P {0}";
    DESCRIBE(AnchoredPositionDisplay, (_transform, _text, _template))
};

// Plays, pauses and rewinds timelines when keys are pressed. If its list is empty, it uses the timeline of its own
// node, and the keys plus and minus.
class TimeLineKeyboardInputStarter : public engine::Component {
public:
    struct KeyCodeDirectorPair {
        std::string StartKeyCode = "Plus", ResetTimelineKeyCode = "Minus";
        engine::Ref<engine::Timeline> Director;
        DESCRIBE(KeyCodeDirectorPair, (StartKeyCode, ResetTimelineKeyCode, Director))
    };

    void Construct(const engine::Input& input, const engine::Interface& interface);
    void StartFirst() { toggle(*_keyCodeDirectorPairs.at(0).Director); }  // does the same as the first timeline's key
    void ResetFirst() { _keyCodeDirectorPairs.at(0).Director->Seek(0); }

private:
    void OnCreated() override;
    void OnFrame(float) override;
    static void toggle(engine::Timeline& director);
    bool wasPressed(const std::string& key) const;

    std::vector<KeyCodeDirectorPair> _keyCodeDirectorPairs;
    const engine::Input* _input = nullptr;
    const engine::Interface* _interface = nullptr;
    DESCRIBE(TimeLineKeyboardInputStarter, (_keyCodeDirectorPairs, StartFirst, ResetFirst))
};
