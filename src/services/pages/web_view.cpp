#include "web_view.hpp"

#include "foundation/quillop_config.hpp"

void WebView::Construct(BackActionService& backActions, engine::OrientationStateChecker& orientation,
                        const Localizer& localizer, const QuillopConfig& config, ShowLegalPageSignal& legalPages,
                        ShowPublisherPageSignal& publisherPages) {
    _backActions = &backActions;
    _orientation = &orientation;
    _localizer = &localizer;
    _config = &config;
    Keep(orientation.OnDeviceOrientationChange.Subscribe({this, &WebView::setInsets}));
    Keep(legalPages.Subscribe({this, &WebView::showLegalPage}));
    Keep(publisherPages.Subscribe({this, &WebView::showPublisherPage}));
}

void WebView::showLegalPage(LegalPage page) {
    switch (page) {
        case LegalPage::Imprint:
            return ShowImprint();
        case LegalPage::Terms:
            return ShowTerms();
        case LegalPage::Privacy:
            return ShowPrivacy();
    }
}

void WebView::showPublisherPage(PublisherPage page) {
    switch (page) {
        case PublisherPage::Support:
            return ShowSupport();
        case PublisherPage::Farrowby:
            return ShowFarrowby();
        case PublisherPage::Quillop:
            return ShowQuillop();
    }
}

void WebView::showUrl(const Page& page) {
    if (_currentWebView) return;
    _currentWebView = &_webViewPrefab.Create(*_pageHolder);
    _currentWebView->OnShouldClose.Add({this, &WebView::DestroyCurrentWebView});
    setInsets();
    _back = _backActions->HoldInFront({this, &WebView::DestroyCurrentWebView});

    const std::string address = _localizer->Localize(page.Address.Name);
    _currentWebView->Load(address.starts_with('/') ? _config->contentUrl + address : address);
    _title->Show(page.Title);
    toolBarCanvas->Show();
    _currentWebView->Show(0.4f);
}

void WebView::setInsets() {
    if (!_currentWebView) return;
    engine::LogInfo("Adjusting Insets");
    const float side = _orientation->CurrentOrientation() == engine::Orientation::Landscape ? landscapeSideOffset : 0;
    _currentWebView->SetInsets({side, float(topOffset), side, 0});
}

void WebView::DestroyCurrentWebView() {
    if (!_currentWebView) return;
    _back.End();
    _currentWebView->Owner().Destroy();
    toolBarCanvas->Hide();
}
