#pragma once
#include "engine/platform/sharing.hpp"
#include "shell/texts/localizer.hpp"
#include "shell/views/back_actions.hpp"

// Lets the player recommend the game to others.
class Share : public engine::Component {
public:
    void Construct(engine::Sharing& sharing, const Localizer& localizer, BackActionService& backActions) {
        _sharing = &sharing;
        _localizer = &localizer;
        _backActions = &backActions;
    }

    void Post() { PostTexts(_localizer->Localize(title.Name), _localizer->Localize(message.Name)); }
    void PostTexts(const std::string& subject, const std::string& text) {
        _back = _backActions->HoldInFront({_sharing, &engine::Sharing::Dismiss});
        _sharing->Share({_localizer->Localize("share.chooser"), subject, text}, {this, &Share::onClosed});
    }

private:
    void onClosed() { _back.End(); }

    TextId title{"share.title"};
    TextId message{"share.message"};
    engine::Sharing* _sharing = nullptr;
    const Localizer* _localizer = nullptr;
    BackActionService* _backActions = nullptr;
    engine::Subscription _back;
    DESCRIBE(Share, (title, message, Post))
};
