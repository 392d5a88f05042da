#include "setup.hpp"

#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/preferences.hpp"
#include "engine/ui/orientation.hpp"
#include "foundation/quillop_config.hpp"
#include "news_module.hpp"
#include "video_ad_dialog.hpp"

void services::dialogs::Register(engine::Design& design) {
    design.Register<Quillop::Modules::News, Quillop::Modules::UINewsItem, QuillopVideoAdLanguages,
                    QuillopVideoAdHandler>();
    design.RegisterForDevelopment<ShowQuillopVideoAd>();
}
