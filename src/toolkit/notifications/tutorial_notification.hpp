#pragma once
#include "requests.hpp"
#include "shell/tutorials/tutorial_service.hpp"

// Requests a tab while the player has a task from a tutorial.
class TutorialNotificationCreator : public engine::Hooks {
public:
    TutorialNotificationCreator(TutorialsDataRepository& tutorials, NotificationsData& notifications)
        : _tutorials(tutorials.Data()), _notifications(notifications) {}

private:
    void Initialize() override {
        _tasks = _tutorials.CurrentKeyTutorial.Watch([this] {
            if (*_tutorials.CurrentKeyTutorial) _notifications.Request({NotificationType::Tutorial, {"TaskTab"}});
            else _notifications.Withdraw(NotificationType::Tutorial);
        });
    }

    const TutorialsData& _tutorials;
    NotificationsData& _notifications;
    engine::Subscription _tasks;
};

// Shows the player's current task again when its tab is tapped.
class TutorialNotification : public engine::Component {
public:
    void Construct(TutorialService& tutorials) { _tutorials = &tutorials; }
    void Repeat() { _tutorials->RequestKeyTutorialDisplay(); }

private:
    TutorialService* _tutorials = nullptr;
    DESCRIBE(TutorialNotification, (Repeat))
};
