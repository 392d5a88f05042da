#pragma once
#include "engine/core/application.hpp"
#include "engine/core/container.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/kingdom.hpp"

// Broadcasts when the player switches to another program, comes back to the game, or leaves it.
class GameStatusHandler : public engine::Hooks {
public:
    GameStatusHandler(engine::Application& application, MessagingService& messages)
        : _messages(messages),
          _pauses(application.OnPaused.Subscribe({this, &GameStatusHandler::broadcast})),
          _focus(application.OnFocused.Subscribe([this](bool isFocused) { broadcast(!isFocused); })),
          _quitting(application.OnQuitting.Subscribe([this] { _messages.Broadcast(GeneralEvents::GameExit); })) {}

private:
    void broadcast(bool isAway) {
        _messages.Broadcast(isAway ? GeneralEvents::GamePaused : GeneralEvents::GameResumed);
    }

    MessagingService& _messages;
    engine::Subscription _pauses, _focus, _quitting;
};

// Counts the starts of the game, and every return to it.
class GameStartService : public engine::Hooks {
public:
    GameStartService(engine::Application& application, IKingdom& kingdom)
        : _starts(kingdom.Starts()), _pauses(application.OnPaused.Subscribe({this, &GameStartService::onPaused})) {}

private:
    void Initialize() override { _starts.Increase(); }
    void onPaused(bool isPaused) {
        if (!isPaused) _starts.Increase();
    }

    GameStarts& _starts;
    engine::Subscription _pauses;
};
