#pragma once
#include <string>

namespace engine {

// Whether the log tells what goes well, too. Warnings and errors are always told.
void SetVerbose(bool isVerbose);
bool IsVerbose();  // for a text that is costly to build

// Tells that something is done, and how long after the start of the program.
void LogStage(const std::string& stage);

}
