#include "setup.hpp"

#include "cross_promotion.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/quillop_config.hpp"
#include "share.hpp"
#include "store_listing.hpp"
#include "web_view.hpp"

void services::pages::Register(engine::Design& design) {
    design.Register<WebView, PublisherPageButton, Share, LocalStoreListing>();
    design.RegisterForDevelopment<Quillop::Modules::CrossPromotion2Module>();
}
