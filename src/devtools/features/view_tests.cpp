#include "view_tests.hpp"

#include "engine/records/preferences.hpp"
#include "engine/ui/interface.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/extensions.hpp"
#include "foundation/text_tools.hpp"

void WheelDebug::Construct(const ConfigService& config, engine::Preferences& preferences) {
    _config = &config;
    _preferences = &preferences;
}

void WheelDebug::OnStart() {
    const auto& names = _config->WheelNames();
    const auto& surnames = _config->WheelSurnames();
    Keep(follow(*wheel->WheelControlImage, wheel->OnImageChanged, _images, "WHEEL_DEBUG_IMAGENAME", *_textImage));
    Keep(follow(*wheel->WheelControlName, wheel->OnNameChanged, {names.begin(), names.end()}, "WHEEL_DEBUG_NAME",
                *_textName));
    Keep(follow(*wheel->WheelControlSurname, wheel->OnSurnameChanged, {surnames.begin(), surnames.end()},
                "WHEEL_DEBUG_SURNAME", *_textSurname));
}

engine::Subscription WheelDebug::follow(WheelControl& control, engine::Event<std::string>& changes,
                                        std::vector<std::string> values, const std::string& key, engine::Label& label) {
    const std::string stored = _preferences->GetText(key);
    control.InitializeWheel(std::move(values), stored);
    if (!stored.empty()) label.SetText(stored);
    return changes.Subscribe(this, [this, key, &label](const std::string& value) {
        _preferences->SetText(key, value);
        label.SetText(value);
    });
}

void UserSelection::OnStart() {
    const auto fill = [this](auto& picker, const auto& values) {
        picker.Add(values);
        picker.ScrollTo(0, true);
        Keep(picker.OnSelected.Subscribe([this](int, const auto&) { show(); }));
    };
    fill(*nameWheel, names);
    fill(*surnameWheel, surnames);
    fill(*imageWheel, sprites);
}

void UserSelection::RandomizeUser() {
    const auto turn = [](auto& picker) { picker.ScrollTo(RandomGen().Below(picker.ItemCount()), true); };
    turn(*nameWheel);
    turn(*surnameWheel);
    turn(*imageWheel);
}

void UserSelection::show() {
    tell(names.at(nameWheel->CurrentItem()) + ' ' + surnames.at(surnameWheel->CurrentItem()));
}

void AnchoredPositionDisplay::OnFrame(float) {
    _text->SetText(Format(_template, std::round(_transform->AnchoredPosition().y)));
}

void TimeLineKeyboardInputStarter::Construct(const engine::Input& input, const engine::Interface& interface) {
    _input = &input;
    _interface = &interface;
}

void TimeLineKeyboardInputStarter::OnCreated() {
    auto* own = Owner().Get<engine::Timeline>();
    if (_keyCodeDirectorPairs.empty() && own) _keyCodeDirectorPairs.push_back({.Director = own});
}

void TimeLineKeyboardInputStarter::OnFrame(float) {
    if (_interface->Focus) return;
    for (const KeyCodeDirectorPair& pair : _keyCodeDirectorPairs) {
        if (wasPressed(pair.StartKeyCode)) toggle(*pair.Director);
        if (wasPressed(pair.ResetTimelineKeyCode)) pair.Director->Seek(0);
    }
}

bool TimeLineKeyboardInputStarter::wasPressed(const std::string& key) const {
    const std::optional<engine::Key> known = engine::KeyNamed(key);
    return known && _input->WasPressed(*known);
}

void TimeLineKeyboardInputStarter::toggle(engine::Timeline& director) {
    using enum engine::Timeline::Stage;
    if (director.State() == Playing) director.Pause();
    else if (director.State() == Paused) director.Resume();
    else director.Play();
}
