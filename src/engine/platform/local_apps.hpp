#pragma once
#include <filesystem>

#include "installed_apps.hpp"

namespace engine {

class DeviceInfo;

// On a desktop, installed is what has the file applications/<package id>.desktop in one of the data folders.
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
