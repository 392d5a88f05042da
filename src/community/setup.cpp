#include "setup.hpp"

#include "account/setup.hpp"

void RegisterCommunity(engine::Design& design) { RegisterAccount(design); }

void BindCommunity(engine::Container& base) { BindAccount(base); }
