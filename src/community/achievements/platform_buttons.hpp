#pragma once
// The buttons that lead to the player's account with the platform.
#include "engine/ui/image.hpp"
#include "shell/texts/localize.hpp"

class AchievementService;
class NavigationService;
class SocialService;
struct SocialUser;

// Shows the platform's icon and name, and by a colour whether the player is signed in. It removes its node in a build
// whose platform does not offer it.
class PlatformButton : public engine::Component {
public:
    void Construct(AchievementService& platform, const SocialUser& user, SocialService& social);

protected:
    virtual bool isOffered() const = 0;
    bool isSignedIn() const;

    AchievementService* _platform = nullptr;
    SocialService* _social = nullptr;

private:
    void OnStart() override;
    void showState();

    engine::Ref<Localize> text;
    engine::Ref<engine::Image> background, icon;
    engine::Colour signedInColor{0, 1, 0, 1}, signedOutColor{1, 0, 0, 1};
    engine::Ref<engine::Node> _whileSignedIn, _whileSignedOut;
    const SocialUser* _user = nullptr;
    engine::Subscription _signIns;
    DESCRIBE(PlatformButton, (text, background, icon, signedInColor, signedOutColor, _whileSignedIn, _whileSignedOut))
};

// Opens the platform's list of achievements, or the settings for a player who is not signed in.
class OnlineAchievementsShowUIButton : public PlatformButton {
public:
    void Construct(const NavigationService& navigation) { _navigation = &navigation; }
    void Click();

private:
    bool isOffered() const override;

    const NavigationService* _navigation = nullptr;
    DESCRIBE(OnlineAchievementsShowUIButton, (Click), PlatformButton)
};

// Signs in or out, and keeps that choice for the next start.
class OnlineAchievementsSignInOutButton : public PlatformButton {
public:
    void Click();

private:
    bool isOffered() const override;

    DESCRIBE(OnlineAchievementsSignInOutButton, (Click), PlatformButton)
};
