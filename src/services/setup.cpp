#include "setup.hpp"

#include "backend/save/data_save_handler.hpp"
#include "backend/time_sync_service.hpp"
#include "coupons/coupon_redeemer.hpp"
#include "dialogs/setup.hpp"
#include "economy/kingdom_data.hpp"
#include "economy/wallets.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/messaging_service.hpp"
#include "foundation/quillop_config.hpp"
#include "pages/cross_promotion.hpp"
#include "pages/setup.hpp"
#include "pages/web_view.hpp"
#include "prompts/news_service.hpp"
#include "prompts/rating.hpp"
#include "prompts/setup.hpp"
#include "reminders/setup.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/tutorials/setup.hpp"
#include "shell/tutorials/tutorial_service.hpp"
#include "shop/daily_bonus.hpp"
#include "shop/rewards.hpp"
#include "tracking/attribution_tracking.hpp"
#include "tracking/play_time.hpp"

void services::Register(engine::Design& design) {
    pages::Register(design);
    prompts::Register(design);
    dialogs::Register(design);
    reminders::Register(design);
    design.Register<Quillop::Modules::CouponWindow, CouponRedeemButton, AttributionTracker, AttributionTracking>();
}

void services::Bind(engine::Container& base) {
    base.Instance(base.Get<UserData>().Member<Quillop::Modules::RedeemedCoupons>("Coupons"));
    reminders::Bind(base);
    BindAll<PromptQueue, RatingDataRepository, NewsService, ShowPublisherPageSignal, WhatsUpPlugin,
            Quillop::Modules::CouponModule, CouponRedeemer, SessionTimeLogger>(base);
}
