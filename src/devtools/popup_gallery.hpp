#pragma once
#include "shell/views/common_popups.hpp"

// Asks for one of each of the common popups at once, so that they stand in the queue.
class PopupGallery : public engine::Component {
public:
    void Construct(CommonPopups& popups) { _popups = &popups; }

    void ShowAll() {
        _popups->ShowAdvice(_advice);
        _popups->ShowBuildProducerFirst({{{"=Farm"}, "icons/producer_farm", 5}, {{"=Mill"}, "icons/producer_mill", 2}});
        _popups->ShowBuildTownsFirst({{{"=Oakford"}}, {{"=Fernhollow"}}});
        _popups->ShowInfoText({"news.leagues.heading"}, {"news.leagues.text"}, {"icons/league"});
    }

private:
    Advice _advice = Advice::KingdomLevelDescription;
    CommonPopups* _popups = nullptr;
    DESCRIBE(PopupGallery, (_advice, ShowAll))
};
