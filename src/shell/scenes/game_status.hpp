#pragma once
#include "engine/application.hpp"
#include "engine/container.hpp"
#include "foundation/messaging_service.hpp"

// Tells everybody when the player turns away from the game, comes back to it, or leaves it.
class GameStatusHandler : public engine::Hooks {
public:
    GameStatusHandler(engine::Application& application, MessagingService& messages)
        : _messages(messages),
          _pauses(application.OnPaused.Subscribe({this, &GameStatusHandler::tell})),
          _focus(application.OnFocused.Subscribe([this](bool isFocused) { tell(!isFocused); })),
          _quitting(application.OnQuitting.Subscribe([this] { _messages.Broadcast(GeneralEvents::GameExit); })) {}

private:
    void tell(bool isAway) { _messages.Broadcast(isAway ? GeneralEvents::GamePaused : GeneralEvents::GameResumed); }

    MessagingService& _messages;
    engine::Subscription _pauses, _focus, _quitting;
};
