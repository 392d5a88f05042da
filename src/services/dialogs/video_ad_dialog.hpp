#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/world.hpp"
#include "engine/platform/rewarded_ads.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"

namespace engine {
class DeviceInfo;
}
struct QuillopConfig;

// The texts of QuillopVideoAdHandler in all languages. It does not use the game's own translations.
struct QuillopVideoAdLanguages : engine::Asset {
    struct LanguageEntry {
        std::string Langcode, Question, Yes, No, Note, Part1, Part2;
        DESCRIBE(LanguageEntry, (Langcode, Question, Yes, No, Note, Part1, Part2))
    };
    std::vector<LanguageEntry> Entries;  // the first entry is also used for languages without an entry
    DESCRIBE(QuillopVideoAdLanguages, (Entries))
};

// An older dialog of the publisher that offers a video advertisement. It does not limit how often it is shown, and pays
// no reward. The result is only logged.
class QuillopVideoAdHandler : public engine::Component {
public:
    static constexpr auto rewardedPlacementId = "rewardedVideo";
    static std::string GetLanguageCode(const std::string& language);

    void Construct(engine::RewardedAds& ads, const QuillopConfig& config, const engine::DeviceInfo& device);
    void ShowRewardedAd();
    void Close() { Owner().Destroy(); }

private:
    int distributionAmount = 1;
    std::string distributionCurrency = "Coin";
    engine::Ref<const QuillopVideoAdLanguages> _languages;
    engine::Ref<engine::Label> _question, _yes, _noteHint, _note;
    engine::RewardedAds* _ads = nullptr;
    DESCRIBE(QuillopVideoAdHandler, (distributionAmount, distributionCurrency, _languages, _question, _yes, _noteHint,
                                     _note, ShowRewardedAd, Close))
};

// A button that opens the dialog of QuillopVideoAdHandler on a canvas next to its own.
class ShowQuillopVideoAd : public engine::Component {
public:
    void OpenQuillopVideoAd();

private:
    void OnCreated() override { _button->OnClick.Add({this, &ShowQuillopVideoAd::OpenQuillopVideoAd}); }

    engine::Ref<engine::Button> _button;
    DESCRIBE(ShowQuillopVideoAd, (_button))
};
