#include "setup.hpp"

#include "async_processor.hpp"
#include "config/config_loader.hpp"
#include "config/version_label.hpp"
#include "engine/design/register.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/ui/sprites.hpp"
#include "formatting.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/config/version.hpp"
#include "messaging_service.hpp"
#include "portraits.hpp"
#include "quillop_backend.hpp"
#include "quillop_config.hpp"
#include "repository.hpp"
#include "routine_host.hpp"

void foundation::Register(engine::Design& design) {
    design.Register<PortraitDatabase, ConfigVersionLocalizable>();
    design.RegisterForCode<RoutineHost>();
}

void foundation::Bind(engine::Container& context) {
    context.Single<MessagingService>();
    context.Single<AsyncProcessor>();
    context.Single<Repositories>();
    context.Single<TimeFormattingService>();

    context.Single<QuillopBackend>();
    context.Single<ConfigRepository, IConfigSource>();
    context.Single<ConfigService>();
    context.Single<ConfigLoadService>();
    context.Single<ConfigLoader>();
}
