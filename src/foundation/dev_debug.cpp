/*
 * Puts a coloured tag before a message and passes it to the engine's log, in development builds
 * only. Log and LogInfo both end in engine::LogInfo and differ just in colour.
 */
#include "dev_debug.hpp"

#include "engine/core/log.hpp"

static void write(void (*log)(const std::string&), const std::string& colour, const std::string& message) {
    if (IsDevelopmentBuild) log("<color=" + colour + ">[DevDebug]</color> " + message);
}

void DevDebug::Log(const std::string& message) { write(engine::LogInfo, "green", message); }
void DevDebug::LogInfo(const std::string& message) { write(engine::LogInfo, "blue", message); }
void DevDebug::LogWarning(const std::string& message) { write(engine::LogWarning, "yellow", message); }
void DevDebug::LogError(const std::string& message) { write(engine::LogError, "red", message); }
