#pragma once
// The row and the list that the ranking of a league and the ranking of the wonder's donors share.
#include "engine/ui/image.hpp"
#include "toolkit/lists/paged_list.hpp"

namespace engine {
class Label;
}
class Localizer;
class PlayerPicture;
struct OpenPlayerProfileSignal;

// One player's place in a ranking.
struct RankingEntry {
    int Rank = 0;  // counted from 1
    int Score = 0;
    int KingdomLevel = 0;
    std::string UserName = {};  // as the server keeps it
    std::string ImageKey = {};
    std::string ChatRoom = {};  // the player's user id
    bool IsMyRanking = false;

    // From a Rank or a MilitaryRank of the server.
    static RankingEntry From(const auto& record, int rank) {
        return {rank, record.score, record.level, record.userName, record.imageURL, record.chatRoom};
    }
};

// Shows an entry, and opens that player's profile at a tap. A subclass paints the row in its own colours.
class RankingItem : public AsyncItem<RankingEntry> {
public:
    void Construct(const Localizer& localizer, const OpenPlayerProfileSignal& openProfile);
    void OnClick();

protected:
    virtual void paint(const RankingEntry& entry);  // for every entry; this one lets two frames take turns

    engine::Ref<engine::Image> _background;
    engine::Ref<engine::Label> _rankText, _nameText, _kingdomLevelText, _scoreText;

private:
    void show(const RankingEntry& entry) final;

    engine::SpriteName _oddFrame, _evenFrame;
    std::vector<engine::SpriteName> _medals;  // of the first places
    engine::Ref<engine::Image> _medal;
    engine::Ref<PlayerPicture> _accountImage;
    engine::Ref<engine::Node> _myRankingIndicator;
    const Localizer* _localizer = nullptr;
    const OpenPlayerProfileSignal* _openProfile = nullptr;
    DESCRIBE(RankingItem, (_background, _rankText, _nameText, _kingdomLevelText, _scoreText, _oddFrame, _evenFrame,
                           _medals, _medal, _accountImage, _myRankingIndicator, OnClick))
};

// The paged list of a ranking. Its loader is an AsyncLoader<RankingEntry>.
class AsyncScrollerRanking : public VerticalAsyncScroller<RankingEntry> {
    DESCRIBE(AsyncScrollerRanking, (), VerticalAsyncScroller<RankingEntry>)
};
