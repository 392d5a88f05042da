/*
 * Makes the chat available to the program in two steps. Register hands its assets, components and
 * popups to the design, and Bind puts the assets and services into the container. A service such
 * as ProfileChatOpener therefore appears only in Bind, while the two asset types appear in both.
 */
#include "setup.hpp"

#include "backend/accounts/auth_service.hpp"
#include "backend/accounts/backend_user.hpp"
#include "backend/time_sync_service.hpp"
#include "chat_badges.hpp"
#include "chat_view.hpp"
#include "competition/wonder/season_cycle.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/net/socket_io.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config_service.hpp"
#include "military/league/league_design_settings.hpp"
#include "profile/account_data.hpp"
#include "profile/alias.hpp"
#include "profile/profile_data.hpp"
#include "profile_chat.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/common_popups.hpp"
#include "toolkit/pictures/player_picture.hpp"

void community::chat::Register(engine::Design& design) {
    design.Register<EmojiDatabase, PublicChatRooms>();
    design.Register<AsyncScrollerChatItem, CompositeChatItem, AsyncScrollerChat, AsyncChatLoader, ChatDownButton>();
    design.Register<MessageItem, EmojiItem, Messages, Emojis, ChatPicker, ChatView>();
    design.Register<ChatSpamPreventionTimeLocalizable, ChatBlockedWonderButton, ChatTabBadge, AccountChatView>();
    design.Register<ProfileLeaguePanel, ProfileWonderPanel, ProfileChat>();
}

void community::chat::Bind(engine::Container& base) {
    // Each asset is bound under a name given as text, so renaming the asset means changing this
    // text too.
    base.Asset<EmojiDatabase>("EmojiDatabase");
    base.Asset<PublicChatRooms>("PublicChatRooms");
    BindAll<ChatItemFactory, WonderChatService, MyChatObserver, ProfileChatOpener>(base);
    // Whoever raises the signal needs no access to the opener or its popup.
    base.When<OpenPlayerProfileSignal>(&ProfileChatOpener::Open);
}
