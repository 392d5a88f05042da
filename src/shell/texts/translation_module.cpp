/*
 * Requests texts when the highest configuration version or the chosen language changes, and hands
 * them to the localizer, which stores and loads them.
 */
#include "translation_module.hpp"

#include "foundation/config/config_loader.hpp"
#include "foundation/config/version.hpp"
#include "localizer.hpp"

TranslationModule::TranslationModule(Localizer& localizer, ConfigRepository& configs, engine::HttpClient& http,
                                     const QuillopConfig& settings, const engine::DeviceInfo& device,
                                     ModuleManager& modules)
    : _localizer(localizer),
      _configs(configs),
      _content(http, settings, device),
      _otherVersion(configs.OnMaxConfigVersionChanged.Subscribe({this, &TranslationModule::download})),
      _otherLanguage(localizer.OnLanguageChosen.Subscribe({this, &TranslationModule::download})) {
    modules.RegisterModule(*this);
}

void TranslationModule::download() {
    // A new request replaces those under way, whose version or language may be outdated.
    _content.StopRequests();
    downloadLanguage(_localizer.WantedLanguage());
}

void TranslationModule::downloadLanguage(const std::string& language) {
    const auto& version = _configs.MaxConfigVersion();
    // Without a version there is nothing to ask for yet. The change of the version calls download
    // again.
    if (!version) return;
    const auto take = [this, language](const std::string& json) { _localizer.TakeDownload(language, json); };
    // Ends the recursion: with "fr" wanted and "en" in use, a failure leads to a request for "en",
    // where hasOther is false, so a second failure requests nothing more.
    const bool hasOther = language != _localizer.Language();
    const auto fallBack = [this, hasOther](QuillopBackend::Failure) {
        if (hasOther) downloadLanguage(_localizer.Language());
    };
    _content.GetTranslations(version->ToString(), language, hasOther, take, fallBack);
}
