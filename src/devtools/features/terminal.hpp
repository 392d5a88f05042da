#pragma once
#include "engine/core/input.hpp"
#include "engine/ui/scroll_view.hpp"
#include "engine/ui/text_input.hpp"
#include "shell/application_settings.hpp"

// A text terminal in front of everything else. F1 shows and hides it. It only repeats what is typed.
class Terminal : public engine::Component {
public:
    void Construct(const engine::Input& input) { _input = &input; }

    void Show() { setShowing(true); }
    void Hide() { setShowing(false); }
    void Toggle() { setShowing(!isShowing); }
    void Log(const std::string& line);
    void Execute(const std::string& command) { Log(command); }
    void ExecuteInput();

private:
    void OnCreated() override;
    void OnFrame(float) override;
    void setShowing(bool isShown);

    engine::Ref<engine::Label> text;
    engine::Ref<engine::TextInput> input;
    engine::Ref<engine::Node> canvas;
    engine::Ref<engine::ScrollView> _scroll;
    bool startVisible = true;
    bool isShowing = false;
    const engine::Input* _input = nullptr;
    DESCRIBE(Terminal,
             (text, input, canvas, _scroll, startVisible, isShowing, Show, Hide, Toggle, Execute, ExecuteInput))
};

// Sets whether the log also contains messages that are no warnings or errors.
class LoggerController : public engine::Component {
public:
    void Construct(const ApplicationSettings& settings) { _settings = &settings; }

private:
    void OnStart() override;

    bool _logInCheatBuild = true, _logInNonCheatBuild = false;
    const ApplicationSettings* _settings = nullptr;
    DESCRIBE(LoggerController, (_logInCheatBuild, _logInNonCheatBuild))
};
