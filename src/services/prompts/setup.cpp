#include "setup.hpp"

#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/quillop_config.hpp"
#include "news_popup.hpp"
#include "promotion.hpp"
#include "rating.hpp"

void services::prompts::Register(engine::Design& design) {
    design.Register<RatingPopup, RatingHandler, PromoPopup, PromoHandler, NewsPage, NewsPopup, NewsDisplayer>();
}
