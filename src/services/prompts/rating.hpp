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
    std::vector<std::string> HandledShowConditions;  // hashes of the conditions' names

    DESCRIBE(RatingData, (Rating, AlreadyRated, HandledShowConditions))
};

struct RatingDataRepository : GenericDataRepository<RatingData, SaveKey::RatingData> {
    using GenericDataRepository::GenericDataRepository;
};

struct RatingSettings {
    std::vector<engine::Ref<Condition>> RatingShowConditions;
    bool NeverShowRatingPopup = false;
    int BadRating = 3;  // players who give more stars are sent to the store, others to the feedback page
    DESCRIBE(RatingSettings, (RatingShowConditions, NeverShowRatingPopup, BadRating))
};

// Asks the player for a rating with stars. At first all stars are selected.
class RatingPopup : public PopupViewModel {
public:
    void onStarSelected(int index);

    engine::Event<> OnLater;
    engine::Event<int> OnSubmit;  // passes the number of stars

private:
    void OnStart() override;
    void Later();
    void Submit();

    std::vector<engine::Ref<engine::Button>> buttonStars;
    std::vector<engine::Ref<engine::ShowHide>> buttonStarImages;
    int starSelectedIndex = 4;
    DESCRIBE(RatingPopup, (buttonStars, buttonStarImages, Later, Submit), PopupViewModel)
};

// Asks the player for a rating when one of its conditions becomes true, at most once for each. When the player has
// given a rating, it never asks again.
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
    // Stays true if the popup is closed by the back key, so that the player is not asked again before the next start.
    bool _hasCurrentPopup = false;
    DESCRIBE(RatingHandler, (_settings, _popup, _isDisabled))
};
