/*
 * Offers a log that takes either a finished message or a pattern with at least one argument. The
 * pattern forms build their text with Format and hand it to the form with one string, which leaves
 * braces as they are.
 */
#pragma once
#include <string>

#include "text_tools.hpp"

#ifdef DEVELOPMENT
inline constexpr bool IsDevelopmentBuild = true;
#else
inline constexpr bool IsDevelopmentBuild = false;
#endif

// The developer's log. It writes nothing in the builds that players get.
struct DevDebug {
    static void Log(const std::string& message);
    static void LogInfo(const std::string& message);
    static void LogWarning(const std::string& message);
    static void LogError(const std::string& message);

    // DevDebug::Log("{0} done", name);
    static void Log(std::string_view pattern, const auto& first, const auto&... rest) {
        // The text is formatted in player builds, too, since IsDevelopmentBuild is checked only
        // later, in the function that writes.
        Log(Format(pattern, first, rest...));
    }
    static void LogInfo(std::string_view pattern, const auto& first, const auto&... rest) {
        LogInfo(Format(pattern, first, rest...));
    }
    static void LogWarning(std::string_view pattern, const auto& first, const auto&... rest) {
        LogWarning(Format(pattern, first, rest...));
    }
    static void LogError(std::string_view pattern, const auto& first, const auto&... rest) {
        LogError(Format(pattern, first, rest...));
    }
};
