/*
 * Runs the buttons for the platform account. OnStart asks the derived class whether the button is
 * offered, and then ties its look to the sign-in state. Click reads that state again to choose its
 * action.
 */
#include "platform_buttons.hpp"

#include "backend/accounts/social_sign_in.hpp"
#include "online_achievements.hpp"
#include "shell/views/back_actions.hpp"
#include "shell/views/views.hpp"

void PlatformButton::Construct(AchievementService& platform, const SocialUser& user, SocialService& social) {
    _platform = &platform;
    _user = &user;
    _social = &social;
}

bool PlatformButton::isSignedIn() const { return _user->SignedIn; }

void PlatformButton::OnStart() {
    // A button that is not offered stops here, before it shows anything or watches the sign-in.
    if (!isOffered()) {
        Owner().Destroy();
        return;
    }
    text->Show(_platform->Name());
    icon->Sprite = _platform->Icon();
    Keep(_user->SignedIn.Watch({this, &PlatformButton::showState}));
}

void PlatformButton::showState() {
    background->Tint = isSignedIn() ? signedInColor : signedOutColor;
    _whileSignedIn->SetActive(isSignedIn());
    _whileSignedOut->SetActive(!isSignedIn());
}

bool OnlineAchievementsShowUIButton::isOffered() const { return _social->ShouldShowSocialAchievementsButton(); }

void OnlineAchievementsShowUIButton::Click() {
    if (!isSignedIn()) return _navigation->OpenSettings();
    _back = _backActions->HoldInFront([] {});  // the back key closes the platform's list, and nothing behind it
    // The hold on the back key is taken first, so that onClosed has something to end even if the
    // list closes at once.
    _platform->ShowUI({this, &OnlineAchievementsShowUIButton::onClosed});
}

bool OnlineAchievementsSignInOutButton::isOffered() const { return _social->ShouldShowSignInOutButton(); }

void OnlineAchievementsSignInOutButton::Click() {
    if (isSignedIn()) {
        _social->SignOut();
        _social->SetSignInOnStart(false);
    } else {
        // Here the setter is passed on as the callback of SignIn, whereas signing out stores false
        // directly.
        _social->SignIn({_social, &SocialService::SetSignInOnStart});
    }
}
