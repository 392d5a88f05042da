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

// The face of the news module: one item with its picture, its texts as they stand, and its buttons. It is invisible
// until it gets an item.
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

// The publisher's older news dialog, for any of its games. It sits on a canvas of its own, can be hidden for the rest
// of the day, and removes itself when there is nothing to show.
class News : public engine::Component {
public:
    static constexpr auto HiddenDayKey = "news_dontshowtoday";

    void Construct(engine::HttpClient& http, const QuillopConfig& config, engine::Preferences& preferences,
                   const engine::DeviceInfo& device, const engine::OrientationStateChecker& orientation);

    void SetItem(int index);  // unless there is no such item
    void OnClickedClose();

private:
    void OnStart() override;
    engine::Routine load();
    void OnClickedNext() { SetItem(currentItem + 1); }
    void OnClickedPrevious() { SetItem(currentItem - 1); }
    void OnClickedHref();

    bool debug = true;  // asks the test service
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
