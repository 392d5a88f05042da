#include "news_popup.hpp"

void NewsPage::Construct(const NewsItem& item) {
    if (item.Header) _header->Show({*item.Header});
    else engine::LogError("The news entry has no heading!");
    if (item.Body) _content->Show({*item.Body});
    else engine::LogError("The news entry has no text!");
}

void NewsPopup::OnStart() {
    for (const NewsItem& item : PageDatas) _pages.push_back(&_page.Create(*_hook, item));
    Keep(PageIndex.Watch({this, &NewsPopup::showPage}));
    _dontShowAgainToggle->SetCheckedSilently(!ShowAgain);
    _dontShowAgainToggle->OnChanged.Add([this](bool isOn) { ShowAgain = !isOn; });
}

void NewsPopup::showPage() {
    const int shown = PageIndex;
    const int count = int(_pages.size());
    if (shown < 0 || shown >= count)
        throw std::out_of_range("The page index is below zero or higher than the page count");
    for (int page = 0; page < count; ++page) _pages[page]->Owner().SetActive(page == shown);
    _countText->SetText(Format(_textFrame, shown + 1, count));
    _previousButton->SetInteractable(shown > 0);
    _nextButton->SetInteractable(shown < count - 1);
}

void NewsDisplayer::Construct(NewsService& news, PromptQueue& prompts) {
    _news = &news;
    _prompts = &prompts;
}

engine::Routine NewsDisplayer::fetch() {
    if (_prompts->IsSwitchedOff() || _prompts->IsPlayerNew()) co_return;
    co_await engine::Seconds(_displayDelay);
    _news->GetNewsItems({this, &NewsDisplayer::show});
}

void NewsDisplayer::show(const std::vector<NewsItem>& items) {
    if (items.empty()) return;
    _popupInstance = &_prompts->Show(_popup, std::vector(items));
    _popupInstance->OnClose.Add({this, &NewsDisplayer::onClosed});
}

void NewsDisplayer::onClosed() {
    if (_popupInstance->ShowAgain) return;
    for (const NewsItem& item : _popupInstance->PageDatas) _news->SetDontShowAgainTill(item);
}
