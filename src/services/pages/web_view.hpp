#pragma once
#include "engine/platform/web_page.hpp"
#include "engine/ui/orientation.hpp"
#include "shell/menu/side_menu.hpp"

struct QuillopConfig;

// Pages of the publisher that can be opened by a PublisherPageButton.
BOOST_DEFINE_ENUM_CLASS(PublisherPage, Support, Farrowby, Quillop)
struct ShowPublisherPageSignal : engine::Event<PublisherPage> {};

// Shows the publisher's pages inside the game, one at a time. A bar above the page has a button to close it.
class WebView : public engine::Component {
public:
    void Construct(BackActionService& backActions, engine::OrientationStateChecker& orientation,
                   const Localizer& localizer, const QuillopConfig& config, ShowLegalPageSignal& legalPages,
                   ShowPublisherPageSignal& publisherPages);

    void ShowTerms() { showUrl(urlTerms); }
    void ShowImprint() { showUrl(urlImprint); }
    void ShowPrivacy() { showUrl(urlPrivacy); }
    void ShowSupport() { showUrl(urlSupport); }
    void ShowFarrowby() { showUrl(urlFarrowby); }
    void ShowQuillop() { showUrl(urlQuillop); }
    void DestroyCurrentWebView();

private:
    struct Page {
        TextId Title;
        TextId Address;  // id of a text that has a web address, or a path on the content server
        DESCRIBE(Page, (Title, Address))
    };
    void showLegalPage(LegalPage page);
    void showPublisherPage(PublisherPage page);
    void showUrl(const Page& page);
    void setInsets();

    Page urlTerms, urlImprint, urlPrivacy, urlSupport, urlFarrowby, urlQuillop;
    engine::Template<engine::WebPage> _webViewPrefab;
    engine::Ref<engine::Node> _pageHolder;
    engine::Ref<engine::ShowHide> toolBarCanvas;
    engine::Ref<Localize> _title;
    int topOffset = 180;
    int landscapeSideOffset = 120;

    BackActionService* _backActions = nullptr;
    const engine::OrientationStateChecker* _orientation = nullptr;
    const Localizer* _localizer = nullptr;
    const QuillopConfig* _config = nullptr;
    engine::Ref<engine::WebPage> _currentWebView;
    engine::Subscription _back;
    DESCRIBE(WebView, (urlTerms, urlImprint, urlPrivacy, urlSupport, urlFarrowby, urlQuillop, _webViewPrefab,
                       _pageHolder, toolBarCanvas, _title, topOffset, landscapeSideOffset, DestroyCurrentWebView))
};

// A button that opens a page of the publisher.
class PublisherPageButton : public engine::Component {
public:
    void Construct(ShowPublisherPageSignal& showPage) {
        _button->OnClick.Add([&showPage, page = _page] { showPage(page); });
    }

private:
    PublisherPage _page = PublisherPage::Support;
    engine::Ref<engine::Button> _button;
    DESCRIBE(PublisherPageButton, (_page, _button))
};
