#pragma once
#include <string>

#ifdef DEVELOPMENT
inline constexpr bool IsDevelopmentBuild = true;
#else
inline constexpr bool IsDevelopmentBuild = false;
#endif

// The developer's log. What players get says nothing.
struct DevDebug {
    static void Log(const std::string& message);
    static void LogInfo(const std::string& message);
    static void LogWarning(const std::string& message);
    static void LogError(const std::string& message);
};
