#include "setup.hpp"

#include "account/setup.hpp"
#include "chat/setup.hpp"

void RegisterCommunity(engine::Design& design) {
    RegisterAccount(design);
    RegisterChat(design);
}

void BindCommunity(engine::Container& base) {
    BindAccount(base);
    BindChat(base);
}
