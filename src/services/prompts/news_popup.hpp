#pragma once
#include "engine/ui/button.hpp"
#include "foundation/observable.hpp"
#include "news_service.hpp"
#include "prompt_queue.hpp"
#include "shell/texts/localize.hpp"

// One item of the news. Its heading and its text are ids of translated texts.
class NewsPage : public engine::Component {
public:
    void Construct(const NewsItem& item);

private:
    engine::Ref<Localize> _header, _content;
    DESCRIBE(NewsPage, (_header, _content))
};

// Shows the news with one page for each item. The player can choose not to see them again.
class NewsPopup : public PopupViewModel {
public:
    void Construct(const std::vector<NewsItem>& items) { PageDatas = items; }

    std::vector<NewsItem> PageDatas;
    Observable<int> PageIndex;
    Observable<bool> ShowAgain = true;

private:
    void OnStart() override;
    void showPage();
    void Next() { PageIndex = std::min(*PageIndex + 1, int(_pages.size()) - 1); }
    void Previous() { PageIndex = std::max(*PageIndex - 1, 0); }

    engine::Template<NewsPage> _page;
    engine::Ref<engine::Node> _hook;
    engine::Ref<engine::Label> _countText;
    std::string _textFrame = "{0} / {1}";
    engine::Ref<engine::Button> _nextButton, _previousButton;
    engine::Ref<engine::Toggle> _dontShowAgainToggle;

    std::vector<engine::Ref<NewsPage>> _pages;
    DESCRIBE(NewsPopup,
             (_page, _hook, _countText, _textFrame, _nextButton, _previousButton, _dontShowAgainToggle, Next, Previous),
             PopupViewModel)
};

// Loads the news once after the start of the game, and shows them if there are any.
class NewsDisplayer : public engine::Component {
public:
    void Construct(NewsService& news, PromptQueue& prompts);

private:
    void OnStart() override { Start(fetch()); }
    engine::Routine fetch();
    void show(const std::vector<NewsItem>& items);
    void onClosed();

    float _displayDelay = 1;
    engine::Template<NewsPopup> _popup;

    NewsService* _news = nullptr;
    PromptQueue* _prompts = nullptr;
    engine::Ref<NewsPopup> _popupInstance;
    DESCRIBE(NewsDisplayer, (_displayDelay, _popup))
};
