#pragma once
#include "engine/core/world.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll_view.hpp"
#include "web_page.hpp"

namespace engine {

class DeviceInfo;
class HttpClient;
struct HtmlBlock;
struct HttpAnswer;

// Stands in for a browser engine: it fetches a page and shows its headings, paragraphs, links and pictures with
// templates. It runs no scripts, but shows their text at the lower edge. For a page that it cannot show as a whole, it
// offers the browser.
class LocalWebPage : public WebPage {
public:
    void Construct(HttpClient& http, const DeviceInfo& device);

    void Load(const std::string& address) override;
    void Show(float fadeSeconds) override { _fadeSeconds = fadeSeconds; }
    void SetInsets(Edges insets) override;
    void EvaluateScript(const std::string& script) override;

private:
    void OnFrame(float seconds) override;
    void OnDestroyed() override { abortLoading(); }
    void abortLoading();
    void showAnswer(const HttpAnswer& answer);
    void add(const HtmlBlock& block);
    void follow(const std::string& link);
    void OpenInBrowser();
    void Close() { OnShouldClose(); }

    std::string _scheme;  // scheme of links that are messages to the game
    Template<Node> _title, _heading, _paragraph, _link, _picture;
    Ref<CanvasGroup> _group;
    Ref<Rect> _area;
    Ref<ScrollView> _list;
    Ref<Node> _blocks, _waiting, _failure, _rest, _foot;
    Ref<Label> _script;

    HttpClient* _http = nullptr;
    const DeviceInfo* _device = nullptr;
    std::string _address;
    std::shared_ptr<const HttpAnswer> _loading;
    std::optional<float> _fadeSeconds;  // empty while the page is hidden
    DESCRIBE(LocalWebPage,
             (_scheme, _title, _heading, _paragraph, _link, _picture, _group, _area, _list, _blocks, _waiting, _failure,
              _rest, _foot, _script, OpenInBrowser, Close),
             WebPage)
};

}
