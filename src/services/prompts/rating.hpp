#pragma once
#include "engine/ui/button.hpp"
#include "foundation/repository.hpp"
#include "prompt_queue.hpp"

namespace engine {
class DeviceInfo;
}
struct QuillopConfig;

struct RatingData {
    static constexpr auto Version = "RatingData_v1";

    std::optional<int> Rating;
    bool AlreadyRated = false;
    std::vector<std::string> HandledShowConditions;  // a number for each, which follows from its name

    DESCRIBE(RatingData, (Rating, AlreadyRated, HandledShowConditions))
};

struct RatingDataRepository : GenericDataRepository<RatingData, SaveKey::RatingData> {
    using GenericDataRepository::GenericDataRepository;
};

struct RatingSettings {
    std::vector<engine::Ref<Condition>> RatingShowConditions;
    bool NeverShowRatingPopup = false;
    int BadRating = 3;  // up to so many stars lead to the feedback page instead of the store
    DESCRIBE(RatingSettings, (RatingShowConditions, NeverShowRatingPopup, BadRating))
};

// Asks for stars. All are lit at first.
class RatingPopup : public PopupViewModel {
public:
    void onStarSelected(int index);

    engine::Event<> OnLater;
    engine::Event<int> OnSubmit;  // the stars

private:
    void OnStart() override;
    void Later();
    void Submit();

    std::vector<engine::Ref<engine::Button>> buttonStars;
    std::vector<engine::Ref<engine::ShowHide>> buttonStarImages;
    int starSelectedIndex = 4;
    DESCRIBE(RatingPopup, (buttonStars, buttonStarImages, Later, Submit), PopupViewModel)
};

// Asks for a rating at a few good moments, once for each, and never again after the player has given one.
class RatingHandler : public engine::Component {
public:
    void Construct(RatingDataRepository& repository, ConditionsData& conditions, PromptQueue& prompts,
                   const QuillopConfig& config, const engine::DeviceInfo& device);

private:
    void OnStart() override;
    void checkShowRatingPopup(Condition& condition);
    void onLaterButtonTapped() { _hasCurrentPopup = false; }
    void onRateButtonTapped(int stars);

    RatingSettings _settings;
    engine::Template<RatingPopup> _popup;
    bool _isDisabled = false;

    RatingData* _ratingData = nullptr;
    ConditionsData* _conditions = nullptr;
    PromptQueue* _prompts = nullptr;
    const QuillopConfig* _config = nullptr;
    const engine::DeviceInfo* _device = nullptr;
    ShowConditionWatcher _watcher;
    bool _hasCurrentPopup = false;  // stays so after the back key, which thus ends the asking for this run
    DESCRIBE(RatingHandler, (_settings, _popup, _isDisabled))
};
