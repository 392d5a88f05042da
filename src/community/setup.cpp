#include "setup.hpp"

#include "account/setup.hpp"
#include "achievements/setup.hpp"
#include "chat/setup.hpp"

void RegisterCommunity(engine::Design& design) {
    RegisterAccount(design);
    RegisterChat(design);
    RegisterAchievements(design);
}

void BindCommunity(engine::Container& base) {
    BindAccount(base);
    BindChat(base);
    BindAchievements(base);
}
