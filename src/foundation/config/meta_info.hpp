#pragma once
#include "engine/core/describe.hpp"

// What the content service says about one version of the configuration. The server uses these records, too.
struct QuillopMetaInfo {
    struct Modification {
        std::string date, timezone, timezone_type;
        DESCRIBE(Modification, (date, timezone, timezone_type))
    };

    std::string id, version;
    bool active = false;  // whether the version may be played
    Modification last_config_modification = {};
    std::string last_config_modified_hash = {};
    int major_version = 0, minor_version = 0, patch_version = 0;
    DESCRIBE(QuillopMetaInfo, (id, version, active, last_config_modification, last_config_modified_hash, major_version,
                               minor_version, patch_version))
};
