#pragma once
#include "engine/core/node.hpp"

// A component whose set-up takes several frames, beginning when the component starts.
class AbstractBackendService : public engine::Component {
public:
    bool IsInitialized() const { return _isInitialized; }  // stays false if the set-up fails

protected:
    virtual engine::Routine Initialize() = 0;
    void OnStart() override { Start(initializeToEnd()); }

private:
    engine::Routine initializeToEnd() {
        engine::Routine initializing = Initialize();
        co_await initializing;
        _isInitialized = true;
    }

    bool _isInitialized = false;
};
