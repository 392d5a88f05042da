#pragma once
#include <deque>

#include "engine/core/names.hpp"
#include "engine/core/world.hpp"
#include "shell/conditions/condition.hpp"
#include "tutorial_data.hpp"

class Celebrations;
class ConfigService;
class MessagingService;
class TutorialViewModel;
struct LoadingSceneDataRepository;
struct TutorialOptions;
struct TutorialRewardSignal;

// One step of a tutorial. A condition that is left out asks for nothing.
struct TutorialTemplate {
    engine::Ref<Condition> Invoke;  // it is due once this has held, if only for a moment
    engine::Ref<Condition> While;   // it is on the screen only while this holds, and comes back with it
    engine::Ref<Condition> Solve;   // it is done once this has held; without one, its view says when
    engine::Template<TutorialViewModel> View;
    float Delay = 0;  // seconds for which it lets the player look before it comes
    bool IsKeyTutorial = false;
    bool Continues = false;  // the lesson of the step before it: it goes ahead of the others that are due
    DESCRIBE(TutorialTemplate, (Invoke, While, Solve, View, Delay, IsKeyTutorial, Continues))
};

// Steps by their ids, of which each waits for the one before it.
struct Tutorial : engine::Asset {
    engine::InOrder<TutorialTemplate> Steps;
    DESCRIBE(Tutorial, (Steps))
};

struct TutorialTemplates : engine::Asset {
    std::vector<engine::Ref<Tutorial>> Tutorials;
    DESCRIBE(TutorialTemplates, (Tutorials))
};

// Leads the player through the tutorials: one step on the screen at a time, in the order in which they became due.
class TutorialService : public engine::Hooks {
public:
    TutorialService(TutorialsDataRepository& repository, ConditionsData& conditions, MessagingService& messages,
                    LoadingSceneDataRepository& loading, const ConfigService& config, const TutorialOptions& options,
                    TutorialRewardSignal& reward, const Celebrations& celebrations);

    void SolveTutorial(TutorialData& data);
    void SolveTutorials();             // all, without rewards or reports
    void RequestKeyTutorialDisplay();  // once more and without its effects, unless a step is on the screen
    bool IsShowingStep() const { return _shown; }

private:
    friend class TutorialLayer;
    enum class Stage { Dormant, Listening, Due, Told };  // told: its view was closed, and it waits to be solved
    struct Step {
        std::shared_ptr<TutorialData> Data;
        const TutorialTemplate& Template;
        const Step* Former;
        enum Stage Stage = Stage::Dormant;
        bool IsInvoked = false, IsDone = false;
        float Waited = 0;
        engine::Subscription Listening = {};
    };

    void initTutorials();
    void Tick(float seconds) override;
    void advance(Step& step);
    void rest(Step& step);
    void showNext(float seconds);
    void show(Step& step, bool withEffects);
    void hide();
    Step* stepOf(const TutorialData* data);

    TutorialsDataRepository& _repository;
    ConditionsData& _conditions;
    MessagingService& _messages;
    LoadingSceneDataRepository& _loading;
    const ConfigService& _config;
    const TutorialOptions& _options;
    TutorialRewardSignal& _reward;
    const Celebrations& _celebrations;

    engine::Ref<engine::Node> _layer;
    std::deque<Step> _steps;
    std::vector<Step*> _due;
    Step* _shown = nullptr;
    bool _isShownAnywhere = false;  // a task that is repeated on request, wherever the player is
    engine::Ref<TutorialViewModel> _view;
    engine::Subscription _starting;
};

// The canvas on which the steps are shown.
class TutorialLayer : public engine::Component {
public:
    void Construct(TutorialService& tutorials) { tutorials._layer = &Owner(); }

private:
    DESCRIBE(TutorialLayer, ())
};

// Holds while a step is solved.
class TutorialFinishedCondition : public Condition {
public:
    void Construct(TutorialsDataRepository& repository) { _repository = &repository; }

private:
    void Activate() override;

    TutorialsDataRepository* _repository = nullptr;
    std::string _tutorialID;
    DESCRIBE(TutorialFinishedCondition, (_tutorialID), Condition)
};

// Has solved steps shown again, each time it is switched on, until a condition holds.
class ConditionalTutorialReactivator : public engine::Component {
public:
    void Construct(TutorialsDataRepository& repository, ConditionsData& conditions);

private:
    struct Entry {
        engine::Names _tutorialsToReactivateIDs;
        engine::Ref<Condition> _dontReactivateAnymoreCondition;
        DESCRIBE(Entry, (_tutorialsToReactivateIDs, _dontReactivateAnymoreCondition))
    };
    void OnEnabled() override;

    TutorialsDataRepository* _repository = nullptr;
    ConditionsData* _conditions = nullptr;
    std::vector<Entry> _entries;
    DESCRIBE(ConditionalTutorialReactivator, (_entries))
};
