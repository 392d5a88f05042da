#include "async_processor.hpp"

#include "engine/core/world.hpp"
#include "routine_host.hpp"

AsyncProcessor::AsyncProcessor(engine::World& world)
    : _host(&world.Root().AddChild("AsyncProcessor").Add<RoutineHost>()) {}

AsyncProcessor::~AsyncProcessor() {
    if (_host) _host->Owner().Destroy();
}

engine::RoutineHandle AsyncProcessor::Start(engine::Routine routine) {
    return _host ? _host->Start(std::move(routine)) : engine::RoutineHandle();
}
