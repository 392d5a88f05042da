#pragma once
#include "engine/core/world.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/picture.hpp"
#include "services/prompts/news_service.hpp"

namespace engine {
class DeviceInfo;
class OrientationStateChecker;
}

namespace Quillop::Modules {

// The view of the News component. It shows one item with its picture, texts and buttons. It is invisible until
// SetNewsItem is called.
class UINewsItem : public engine::Component {
public:
    void SetNewsItem(const NewsItem& item);
    bool ShouldNotShowAgain() const { return toggleDontShowAgain->IsChecked(); }

    engine::Ref<engine::Button> buttonUrl, buttonClose, buttonNext, buttonPrevious;
    engine::Ref<engine::Label> labelDontShowAgain, textPages;

private:
    void OnCreated() override { setVisible(false); }
    void setVisible(bool isVisible);

    engine::Ref<engine::Picture> imageIcon;
    engine::Ref<engine::Label> textHeader, textBody, textUrl;
    engine::Ref<engine::Toggle> toggleDontShowAgain;
    engine::Ref<engine::CanvasGroup> canvasGroup;
    DESCRIBE(UINewsItem, (buttonUrl, buttonClose, buttonNext, buttonPrevious, labelDontShowAgain, textPages, imageIcon,
                          textHeader, textBody, textUrl, toggleDontShowAgain, canvasGroup))
};

// An older news dialog of the publisher, which works without the rest of this game. It has its own canvas. The player
// can hide it until the next day. If there is no news, it removes itself.
class News : public engine::Component {
public:
    static constexpr auto HiddenDayKey = "news_dontshowtoday";

    void Construct(engine::HttpClient& http, const QuillopConfig& config, engine::Preferences& preferences,
                   const engine::DeviceInfo& device, const engine::OrientationStateChecker& orientation);

    void SetItem(int index);  // does nothing if there is no item with this index
    void OnClickedClose();

private:
    void OnStart() override;
    engine::Routine load();
    void OnClickedNext() { SetItem(currentItem + 1); }
    void OnClickedPrevious() { SetItem(currentItem - 1); }
    void OnClickedHref();

    bool debug = true;  // true: uses the publisher's test server
    int pureGameId = 113;
    engine::Template<UINewsItem> _portrait, _landscape;
    engine::Ref<engine::Canvas> _canvas;

    engine::HttpClient* _http = nullptr;
    const QuillopConfig* _config = nullptr;
    engine::Preferences* _preferences = nullptr;
    const engine::DeviceInfo* _device = nullptr;
    const engine::OrientationStateChecker* _orientation = nullptr;
    engine::Ref<UINewsItem> _view;
    std::vector<NewsItem> items;
    int currentItem = 0;
    DESCRIBE(News, (debug, pureGameId, _portrait, _landscape, _canvas, OnClickedClose))
};

}
