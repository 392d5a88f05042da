#pragma once
#include "attribution.hpp"

namespace engine {

class Files;

// Sends nothing: each event becomes one JSON line of attribution.log, without tokens and secret.
class LocalAttribution : public Attribution {
public:
    explicit LocalAttribution(const Files& files) : _files(files) {}

    void Start(const AttributionSettings& settings) override;
    void Send(const AttributionEvent& event) override;

private:
    const Files& _files;
    AttributionSettings _settings;
};

}
