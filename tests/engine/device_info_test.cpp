/*
 * Checks that a device has the same identifier in every process, that its language follows the
 * locale, and that only web addresses reach the browser. The first test changes the environment
 * and removes LC_ALL at the end.
 */
#include "engine/platform/device_info.hpp"

#include <gtest/gtest.h>

#include <iostream>

using namespace engine;

TEST(DeviceInfos, AreTheSameAtEveryStart) {
    const auto tellId = [] {
        // The exit test compares what goes to the error stream. It isn't buffered, so nothing is
        // lost when _Exit skips the usual clean-up.
        std::cerr << DeviceInfo().Id;
        std::_Exit(0);
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // starts this program once more
    EXPECT_EXIT(tellId(), testing::ExitedWithCode(0), DeviceInfo().Id);
    EXPECT_EQ(DeviceInfo().Id.size(), 32);
    const std::pair<const char*, const char*> cases[] = {
        {"de_AT.UTF-8", "de"}, {"fr", "fr"}, {"C.UTF-8", "en"}, {"POSIX", "en"}};
    for (const auto& [locale, language] : cases) {
        setenv("LC_ALL", locale, 1);
        EXPECT_EQ(DeviceInfo().Language, language);
    }
    unsetenv("LC_ALL");
}

TEST(DeviceInfos, OpenWebPagesOnly) {
    std::string opened;
    DeviceInfo device;
    // Takes the place of the real browser and notes each address that gets through.
    device.Browser = [&](const std::string& address) { opened += address + ' '; };
    for (const char* address :
         {"https://example.org/a?b=c&d", "market://details?id=1", "file:///etc/passwd", "--help", "",
          "https://example.org/a b", "https://example.org/\"$(reboot)\"", "http://example.org/'x'"})
        device.Open(address);
    EXPECT_EQ(opened, "https://example.org/a?b=c&d http://example.org/'x' ");
}
