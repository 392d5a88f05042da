#include "video_ad_dialog.hpp"

#include <boost/algorithm/string/replace.hpp>

#include "engine/platform/device_info.hpp"
#include "engine/ui/canvas.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/text_tools.hpp"

std::string QuillopVideoAdHandler::GetLanguageCode(const std::string& language) {
    static const std::map<std::string, std::string> supportedLanguages{
        {"bg", "BG"}, {"cs", "CS"}, {"da", "DK"}, {"de", "DE"}, {"el", "GR"}, {"en", "EN"}, {"es", "ES"}, {"fr", "FR"},
        {"hr", "HR"}, {"hu", "HU"}, {"it", "IT"}, {"nl", "NL"}, {"pl", "PL"}, {"ro", "RO"}, {"ru", "RU"}, {"sv", "SE"}};
    const auto found = supportedLanguages.find(language);
    return found == supportedLanguages.end() ? "EN" : found->second;
}

void QuillopVideoAdHandler::Construct(engine::RewardedAds& ads, const QuillopConfig& config,
                                      const engine::DeviceInfo& device) {
    _ads = &ads;
    ads.Connect(config.adIdAndroid);

    using Entry = QuillopVideoAdLanguages::LanguageEntry;
    const std::vector<Entry>& entries = _languages->Entries;
    const auto found = std::ranges::find(entries, GetLanguageCode(device.Language), &Entry::Langcode);
    const Entry& current = found == entries.end() ? entries.at(0) : *found;

    std::string question = current.Question;
    boost::replace_all(question, "[AMOUNT]", std::to_string(distributionAmount));
    boost::replace_all(question, "[CURRENCY]", distributionCurrency);
    _question->SetText(question);
    _yes->SetText(current.Yes);
    _noteHint->SetText(current.Note);
    _note->SetText(current.Part1 + "\r \n" + current.Part2);
}

void QuillopVideoAdHandler::ShowRewardedAd() {
    if (!_ads->IsReady(rewardedPlacementId))
        return engine::LogInfo(
            Format("[QuillopVideoAdHandler: Ads not ready for placement '{0}']", rewardedPlacementId));
    _ads->Show(rewardedPlacementId, [](engine::AdResult result) {
        if (result == engine::AdResult::Failed) engine::LogError("[QuillopVideoAdHandler: The ad failed to be shown.]");
        else if (result == engine::AdResult::Skipped)
            engine::LogInfo("[QuillopVideoAdHandler: The ad was skipped before reaching the end.]");
        else engine::LogInfo("[QuillopVideoAdHandler: The ad was successfully shown.]");
    });
}

void ShowQuillopVideoAd::OpenQuillopVideoAd() {
    engine::Node& scene = *Owner().GetAbove<engine::Canvas>()->Owner().Parent();
    engine::Template<QuillopVideoAdHandler>{"QuillopVideoAd"}.Create(scene);
}
