#pragma once
// Buttons for the player's account with the platform.
#include "engine/platform/local_achievements.hpp"
#include "engine/ui/image.hpp"
#include "shell/texts/localize.hpp"

class AchievementService;
class BackActionService;
class NavigationService;
class SocialService;
struct SocialUser;

// Shows the icon and name of the platform. Its colour shows whether the player is signed in. If this build does not
// support the platform, the button removes itself.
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
    DESCRIBE(PlatformButton, (text, background, icon, signedInColor, signedOutColor, _whileSignedIn, _whileSignedOut))
};

// On the desktop, the game shows its own list of platform achievements. This sets the title of an entry in the player's
// language.
class LocalAchievementListing : public engine::Component {
public:
    void Construct(const engine::LocalAchievement& achievement) {
        _title->Show({"platform.achievement"}, TextId{achievement.Title}, achievement.Tier);
    }

private:
    engine::Ref<Localize> _title;
    DESCRIBE(LocalAchievementListing, (_title))
};

// Opens the platform's list of achievements. If the player is not signed in, it opens the settings instead.
class OnlineAchievementsShowUIButton : public PlatformButton {
public:
    void Construct(const NavigationService& navigation, BackActionService& backActions) {
        _navigation = &navigation;
        _backActions = &backActions;
    }
    void Click();

private:
    bool isOffered() const override;
    void onClosed() { _back.End(); }

    const NavigationService* _navigation = nullptr;
    BackActionService* _backActions = nullptr;
    engine::Subscription _back;
    DESCRIBE(OnlineAchievementsShowUIButton, (Click), PlatformButton)
};

// Signs in or out. The choice is stored, and used at the next start.
class OnlineAchievementsSignInOutButton : public PlatformButton {
public:
    void Click();

private:
    bool isOffered() const override;

    DESCRIBE(OnlineAchievementsSignInOutButton, (Click), PlatformButton)
};
