#pragma once
#include <filesystem>

#include "installed_apps.hpp"

namespace engine {

class DeviceInfo;

// On a desktop, a program counts as installed if one of the data folders has applications/<package id>.desktop.
class LocalApps : public InstalledApps {
public:
    explicit LocalApps(const DeviceInfo& device) : _device(device) {}

    bool IsInstalled(const std::string& packageId) const override { return !entryOf(packageId).empty(); }
    void Launch(const std::string& packageId) const override;

private:
    static std::filesystem::path entryOf(const std::string& packageId);

    const DeviceInfo& _device;
};

}
