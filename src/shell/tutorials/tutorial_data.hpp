#pragma once
#include "engine/core/describe.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"

// The player's progress with one step of a tutorial.
class TutorialData {
public:
    static constexpr auto Version = "TutorialData_v1";
    static constexpr auto Identity = "TemplateID";

    std::string TemplateID;
    Observable<bool> Solved;
    bool InvokedBefore = false;  // whether the step was shown before

    DESCRIBE(TutorialData, (TemplateID, Solved, InvokedBefore))
};

struct TutorialsData {
    static constexpr auto Version = "TutorialsData_v1";

    std::vector<std::shared_ptr<TutorialData>> TutorialDatas;
    Observable<std::shared_ptr<TutorialData>> CurrentKeyTutorial;  // the current task, which the player can show again
    std::shared_ptr<TutorialData> LastSolvedTutorial;

    std::shared_ptr<TutorialData> Find(const std::string& templateID) const;  // null if there is none
    std::shared_ptr<TutorialData> FindOrCreate(const std::string& templateID);

    DESCRIBE(TutorialsData, (TutorialDatas, CurrentKeyTutorial, LastSolvedTutorial))
};

struct TutorialsDataRepository : GenericDataRepository<TutorialsData, SaveKey::TutorialsData> {
    using GenericDataRepository::GenericDataRepository;
};
