#pragma once
#include "shell/views/common_popups.hpp"

// Requests one of each common popup at once, in order to test the popup queue.
class PopupGallery : public engine::Component {
public:
    void Construct(CommonPopups& popups) { _popups = &popups; }

    void ShowAll() {
        _popups->ShowAdvice(_advice);
        _popups->ShowBuildProducerFirst({{{"=Farm"}, "icons/producer_farm", 5}, {{"=Mill"}, "icons/producer_mill", 2}});
        _popups->ShowBuildTownsFirst({"=Oakford", "=Fernhollow"});
        _popups->ShowInfoText({"news.leagues.heading"}, {"news.leagues.text"}, {"icons/league"});
    }

private:
    Advice _advice = Advice::KingdomLevelDescription;
    CommonPopups* _popups = nullptr;
    DESCRIBE(PopupGallery, (_advice, ShowAll))
};
