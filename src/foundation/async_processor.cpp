#include "async_processor.hpp"

#include "engine/design/describe.hpp"
#include "engine/design/register.hpp"

struct RoutineHost : engine::Component {
    DESCRIBE(RoutineHost, ())
};

void RegisterRoutineHost(engine::Design& design) { design.Register<RoutineHost>(); }

AsyncProcessor::AsyncProcessor(engine::World& world)
    : _host(&world.Root().AddChild("AsyncProcessor").Add<RoutineHost>()) {}

AsyncProcessor::~AsyncProcessor() {
    if (_host) _host->Owner().Destroy();
}

engine::RoutineHandle AsyncProcessor::Start(engine::Routine routine) {
    return _host ? _host->Start(std::move(routine)) : engine::RoutineHandle();
}
