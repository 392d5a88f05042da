#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"
#include "engine/platform/device_info.hpp"

// Sets how many frames are drawn per second.
class FramerateAdjuster : public engine::Component {
public:
    void Construct(engine::DeviceInfo& device) {
        engine::LogInfo("Adjusting Framerate");
        device.TargetFrameRate = isOverridingFramerate ? overrideFramerate : -1;
    }

private:
    bool isOverridingFramerate = false;
    int overrideFramerate = -1;
    DESCRIBE(FramerateAdjuster, (isOverridingFramerate, overrideFramerate))
};

// Keeps the screen on while the player only watches a town.
class ScreenTimeout : public engine::Component {
public:
    enum class TimeoutSetting { Never = -1, System = -2 };
    BOOST_DESCRIBE_NESTED_ENUM(TimeoutSetting, Never, System)

    void Construct(engine::DeviceInfo& device) { device.MaySleep = timeoutSetting == TimeoutSetting::System; }

private:
    TimeoutSetting timeoutSetting = TimeoutSetting::Never;
    DESCRIBE(ScreenTimeout, (timeoutSetting))
};
