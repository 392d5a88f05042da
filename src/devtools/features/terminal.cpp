#include "terminal.hpp"

#include "engine/core/assign.hpp"
#include "engine/core/verbose.hpp"

void Terminal::OnCreated() {
    canvas->SetActive(isShowing);
    if (startVisible) Show();
}

void Terminal::OnFrame(float) {
    if (_input->WasReleased(engine::Key::F1)) Toggle();
}

void Terminal::setShowing(bool isShown) {
    if (engine::Assign(isShowing, isShown)) canvas->SetActive(isShown);
}

void Terminal::Log(const std::string& line) {
    text->SetText(text->Text + "\n> " + line);
    _scroll->SetVerticalPosition(0);
}

void Terminal::ExecuteInput() {
    Log(input->Text());
    input->SetText("");
}

void LoggerController::OnStart() {
    engine::SetVerbose(_settings->CheatsEnabled ? _logInCheatBuild : _logInNonCheatBuild);
}
