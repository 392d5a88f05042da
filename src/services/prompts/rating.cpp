#include "rating.hpp"

#include "engine/platform/device_info.hpp"
#include "engine/records/hashes.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/quillop_config.hpp"

template struct engine::RecordText<RatingData>;

void RatingPopup::OnStart() {
    for (int index = 0; index < std::ssize(buttonStars); ++index)
        buttonStars[index]->OnClick.Add([this, index] { onStarSelected(index); });
    onStarSelected(int(buttonStars.size()) - 1);
}

void RatingPopup::onStarSelected(int index) {
    starSelectedIndex = index;
    for (int star = 0; star < std::ssize(buttonStarImages); ++star) buttonStarImages[star]->SetVisible(star <= index);
}

void RatingPopup::Later() {
    if (IsClosed()) return;
    StartOutAnimation();
    OnLater();
}

void RatingPopup::Submit() {
    if (IsClosed()) return;
    StartOutAnimation();
    OnSubmit(starSelectedIndex + 1);
}

void RatingHandler::Construct(RatingDataRepository& repository, ConditionsData& conditions, PromptQueue& prompts,
                              const QuillopConfig& config, const engine::DeviceInfo& device) {
    _ratingData = &repository.Data();
    _conditions = &conditions;
    _prompts = &prompts;
    _config = &config;
    _device = &device;
}

void RatingHandler::OnStart() {
    if (_isDisabled || _prompts->IsSwitchedOff() || _settings.NeverShowRatingPopup || _ratingData->AlreadyRated) return;
    _watcher.Watch(*_conditions, _settings.RatingShowConditions, {this, &RatingHandler::checkShowRatingPopup});
}

void RatingHandler::checkShowRatingPopup(Condition& condition) {
    const std::string id = std::to_string(engine::Fnv1a(condition.Name));
    if (std::ranges::count(_ratingData->HandledShowConditions, id) > 0) return;
    _ratingData->HandledShowConditions.push_back(id);
    if (_ratingData->AlreadyRated || _hasCurrentPopup) return;

    RatingPopup& popup = _prompts->Show(_popup);
    popup.OnLater.Add({this, &RatingHandler::onLaterButtonTapped});
    popup.OnSubmit.Add({this, &RatingHandler::onRateButtonTapped});
    _hasCurrentPopup = true;
}

void RatingHandler::onRateButtonTapped(int stars) {
    _ratingData->Rating = stars;
    _ratingData->AlreadyRated = true;
    _hasCurrentPopup = false;
    _device->Open(stars > _settings.BadRating ? _config->MarketUrl() : _config->FeedBackUrl(*_device));
}
