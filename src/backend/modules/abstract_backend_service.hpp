#pragma once
#include "engine/core/node.hpp"

// A component whose set-up takes several frames. It begins with the component's start.
class AbstractBackendService : public engine::Component {
public:
    bool IsInitialized() const { return _isInitialized; }  // never, if the set-up has failed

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
