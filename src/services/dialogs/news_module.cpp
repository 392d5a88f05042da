#include "news_module.hpp"

#include "engine/platform/device_info.hpp"
#include "engine/platform/html.hpp"
#include "engine/records/date_time.hpp"
#include "engine/records/preferences.hpp"
#include "engine/ui/orientation.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/text_tools.hpp"

namespace Quillop::Modules {

static std::string todayOnDevice() { return engine::DateTime::Now().Date().ToText(); }

void UINewsItem::SetNewsItem(const NewsItem& item) {
    textHeader->SetText(item.Header.value_or(""));
    textBody->SetText(item.Body.value_or(""));
    textUrl->SetText(item.UrlText);
    buttonUrl->Owner().SetActive(!item.UrlText.empty() && item.UrlText != "null");
    imageIcon->Clear();
    if (!item.ImagePath.empty()) imageIcon->Load(item.ImagePath);
    setVisible(true);
}

void UINewsItem::setVisible(bool isVisible) {
    canvasGroup->Alpha = isVisible;
    canvasGroup->CatchesPointer = isVisible;
}

void News::Construct(engine::HttpClient& http, const QuillopConfig& config, engine::Preferences& preferences,
                     const engine::DeviceInfo& device, const engine::OrientationStateChecker& orientation) {
    _http = &http;
    _config = &config;
    _preferences = &preferences;
    _device = &device;
    _orientation = &orientation;
}

void News::OnStart() {
    if (_preferences->GetText(HiddenDayKey) == todayOnDevice()) return Owner().Destroy();
    const bool isPortrait = _orientation->CurrentOrientation() == engine::Orientation::Portrait;
    _canvas->SetReference({768, 1024}, isPortrait ? 1 : 0);
    _view = &(isPortrait ? _portrait : _landscape).Create(Owner());
    _view->buttonClose->OnClick.Add({this, &News::OnClickedClose});
    _view->buttonNext->OnClick.Add({this, &News::OnClickedNext});
    _view->buttonPrevious->OnClick.Add({this, &News::OnClickedPrevious});
    _view->buttonUrl->OnClick.Add({this, &News::OnClickedHref});
    _view->labelDontShowAgain->SetText(_device->Language == "de" ? "Heute nicht mehr anzeigen"
                                                                 : "Don't show again today");
    Start(load());
}

engine::Routine News::load() {
    const NewsRequest request(*_config, debug, pureGameId, _device->Language == "de" ? "de" : "en");
    const auto answer = _http->Send(request.Http);
    co_await answer;
    try {
        if (answer->Result == engine::HttpAnswer::Success) items = NewsItem::ListFrom(answer->Body);
        else engine::LogInfo("Error during download: " + answer->Problem + " from " + request.AddressWithoutHash);
    } catch (const engine::JsonError& error) {
        engine::LogError(std::string("The news cannot be read: ") + error.what());
    }
    for (NewsItem& item : items)
        for (std::string* link : {&item.Url, &item.ImagePath})
            if (!link->empty()) *link = engine::ResolveLink(request.AddressWithoutHash, *link);
    if (items.empty()) Owner().Destroy();
    else SetItem(currentItem);
}

void News::SetItem(int index) {
    const int count = int(items.size());
    if (index < 0 || index >= count) return;
    currentItem = index;
    _view->textPages->SetText(Format("{0} / {1}", index + 1, count));
    _view->buttonPrevious->SetInteractable(index > 0);
    _view->buttonNext->SetInteractable(index < count - 1);
    _view->SetNewsItem(items[index]);
}

void News::OnClickedClose() {
    if (_view && _view->ShouldNotShowAgain()) {
        _preferences->SetText(HiddenDayKey, todayOnDevice());
        _preferences->Flush();
    }
    Owner().Destroy();
}

void News::OnClickedHref() { _device->Open(items.at(currentItem).Url); }

}
