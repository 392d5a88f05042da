#pragma once
#include "config_service.hpp"

// A part of the configuration:  Section<VIPConfig>(_config).levels. Its user includes the header of that part, and not
// config.hpp, so a change to another part does not compile it anew.
template <class T> const T& Section(const ConfigService& config);
