#pragma once
#include <string>

namespace engine {

// The other programs on the device, by their package ids.
class InstalledApps {
public:
    virtual ~InstalledApps() = default;

    virtual bool IsInstalled(const std::string& packageId) const = 0;
    virtual void Launch(const std::string& packageId) const = 0;  // does nothing if it is not installed
};

}
