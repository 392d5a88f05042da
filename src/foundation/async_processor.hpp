#pragma once
#include "engine/core/routine.hpp"

namespace engine {
class World;
}

// Runs the routines of plain classes, and routines that must outlive the object that starts them. They end when this
// processor is destroyed.
class AsyncProcessor {
public:
    explicit AsyncProcessor(engine::World& world);
    AsyncProcessor(const AsyncProcessor&) = delete;
    ~AsyncProcessor();

    engine::RoutineHandle Start(engine::Routine routine);

private:
    engine::Ref<engine::Component> _host;
};
