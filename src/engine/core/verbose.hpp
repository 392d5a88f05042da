#pragma once
#include <string>

namespace engine {

// Whether the log also tells what goes well. Warnings and errors are always logged.
void SetVerbose(bool isVerbose);
bool IsVerbose();  // for a text that is costly to build

// Logs that a step of the start is done, and how many milliseconds after the start of the program.
void LogStage(const std::string& stage);

}
