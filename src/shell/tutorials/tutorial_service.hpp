#pragma once
#include <deque>

#include "engine/core/names.hpp"
#include "engine/core/world.hpp"
#include "engine/design/asset_name.hpp"
#include "shell/conditions/condition.hpp"
#include "tutorial_data.hpp"

class Celebrations;
class ConfigService;
class MessagingService;
class TutorialViewModel;
struct LoadingSceneDataRepository;
struct TutorialOptions;
struct TutorialRewardSignal;

// One step of a tutorial. A missing condition counts as fulfilled, except for Solve.
struct TutorialTemplate {
    engine::Ref<Condition> Invoke;  // the step is due once this was fulfilled, if only for a moment
    engine::Ref<Condition> While;   // the step is visible only while this is fulfilled, and reappears with it
    engine::Ref<Condition> Solve;   // the step is solved once this was fulfilled; without it, the view decides
    engine::Template<TutorialViewModel> View;
    float Delay = 0;  // seconds between the moment when the step could be shown and its appearance
    bool IsKeyTutorial = false;
    bool Continues = false;  // belongs to the step before it, so it is shown before all other steps that are due
    DESCRIBE(TutorialTemplate, (Invoke, While, Solve, View, Delay, IsKeyTutorial, Continues))
};

// The steps of a tutorial by their ids. Each waits until the one before it is solved.
struct Tutorial : engine::Asset {
    engine::InOrder<TutorialTemplate> Steps;
    DESCRIBE(Tutorial, (Steps))
};

struct TutorialTemplates : engine::Asset {
    std::vector<engine::Ref<Tutorial>> Tutorials;
    DESCRIBE(TutorialTemplates, (Tutorials))
};

// Runs the tutorials. It shows one step at a time, in the order in which they became due.
class TutorialService : public engine::Hooks {
public:
    TutorialService(TutorialsDataRepository& repository, ConditionsData& conditions, MessagingService& messages,
                    LoadingSceneDataRepository& loading, const ConfigService& config, const TutorialOptions& options,
                    TutorialRewardSignal& reward, const Celebrations& celebrations);

    void SolveTutorial(TutorialData& data);
    void SolveTutorials();  // solves all steps, without rewards or events
    // Shows the current task again, without its effects; does nothing while a step is shown.
    void RequestKeyTutorialDisplay();
    bool IsShowingStep() const { return _shown; }

private:
    friend class TutorialLayer;
    // Closed: the view was closed, and the step waits to be solved.
    enum class Stage { Inactive, Listening, Due, Closed };
    struct Step {
        std::shared_ptr<TutorialData> Data;
        const TutorialTemplate& Template;
        const Step* Former;
        enum Stage Stage = Stage::Inactive;
        bool IsInvoked = false, IsDone = false;
        float Waited = 0;
        engine::Subscription Listening = {};
    };

    void initTutorials();
    void Tick(float seconds) override;
    void advance(Step& step);
    void deactivate(Step& step);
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
    // A task that is shown again on request stays visible even if its While condition is not fulfilled.
    bool _isShownAnywhere = false;
    engine::Ref<TutorialViewModel> _view;
    engine::Subscription _starting;
};

// The canvas that contains the views of the steps. It fades out during a celebration, which a hint would cover.
class TutorialLayer : public engine::Component {
public:
    void Construct(TutorialService& tutorials, const Celebrations& celebrations);

private:
    void OnFrame(float seconds) override;

    const Celebrations* _celebrations = nullptr;
    DESCRIBE(TutorialLayer, ())
};

// Fulfilled while a certain step is solved.
class TutorialFinishedCondition : public Condition {
public:
    void Construct(TutorialsDataRepository& repository) { _repository = &repository; }

private:
    void Activate() override;

    TutorialsDataRepository* _repository = nullptr;
    engine::AssetName<TutorialTemplate> _tutorialID;
    DESCRIBE(TutorialFinishedCondition, (_tutorialID), Condition)
};

// Marks solved steps as unsolved each time it is switched on, so that they are shown again, until a condition is
// fulfilled.
class ConditionalTutorialReactivator : public engine::Component {
public:
    void Construct(TutorialsDataRepository& repository, ConditionsData& conditions);

private:
    struct Entry {
        std::vector<engine::AssetName<TutorialTemplate>> _tutorialsToReactivateIDs;
        engine::Ref<Condition> _dontReactivateAnymoreCondition;
        DESCRIBE(Entry, (_tutorialsToReactivateIDs, _dontReactivateAnymoreCondition))
    };
    void OnEnabled() override;

    TutorialsDataRepository* _repository = nullptr;
    ConditionsData* _conditions = nullptr;
    std::vector<Entry> _entries;
    DESCRIBE(ConditionalTutorialReactivator, (_entries))
};
