#include "engine/design/register.hpp"

#include "account_screen.hpp"
#include "alias_editor.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/ui/label.hpp"
#include "foundation/config/config_service.hpp"
#include "public_profile.hpp"
#include "setup.hpp"
#include "toolkit/lists/wheels.hpp"
#include "toolkit/pictures/player_picture.hpp"

void RegisterProfile(engine::Design& design) {
    design.Register<AccountTab, AccountNotification, AccountNameView, AliasViewControl, AliasSourceRow>();
}
