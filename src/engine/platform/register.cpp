#include "engine/design/register.hpp"

#include "local_ads.hpp"
#include "local_store.hpp"

namespace engine {

void RegisterStandIns(Design& design) { design.Register<LocalAdScreen, LocalStoreShelf, LocalStoreSheet>(); }

}
