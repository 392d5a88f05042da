#include "setup.hpp"

#include "async_processor.hpp"
#include "engine/register.hpp"
#include "messaging_service.hpp"
#include "repository.hpp"

void RegisterRoutineHost(engine::Design& design);

void RegisterFoundation(engine::Design& design) { RegisterRoutineHost(design); }

void BindFoundation(engine::Container& context) {
    context.Single<MessagingService>();
    context.Single<AsyncProcessor>();
    context.Single<Repositories>();
}
