#pragma once
// The row and the list that are used for the ranking of a league and for the ranking of the wonder's donors.
#include "engine/ui/image.hpp"
#include "toolkit/lists/paged_list.hpp"

namespace engine {
class Label;
}
class Localizer;
class PlayerPicture;
struct OpenPlayerProfileSignal;

// A player in a ranking.
struct RankingEntry {
    int Rank = 0;  // starts at 1
    int Score = 0;
    int KingdomLevel = 0;
    std::string UserName = {};  // in the form in which the server stores it
    std::string ImageKey = {};
    std::string ChatRoom = {};  // id of the player, which is also the name of their chat room
    bool IsMyRanking = false;

    // Creates an entry from a Rank or a MilitaryRank of the server.
    static RankingEntry From(const auto& record, int rank) {
        return {rank, record.score, record.level, record.userName, record.imageURL, record.chatRoom};
    }
};

// Shows an entry. A tap opens that player's profile. Derived classes can paint the row differently.
class RankingItem : public AsyncItem<RankingEntry> {
public:
    void Construct(const Localizer& localizer, const OpenPlayerProfileSignal& openProfile);
    void OnClick();

protected:
    // Called for every entry; by default odd and even ranks have different frames.
    virtual void paint(const RankingEntry& entry);

    engine::Ref<engine::Image> _background;
    engine::Ref<engine::Label> _rankText, _nameText, _kingdomLevelText, _scoreText;

private:
    void show(const RankingEntry& entry) final;

    engine::SpriteName _oddFrame, _evenFrame;
    std::vector<engine::SpriteName> _medals;  // for the first ranks, in their order
    engine::Ref<engine::Image> _medal;
    engine::Ref<PlayerPicture> _accountImage;
    engine::Ref<engine::Node> _myRankingIndicator;
    const Localizer* _localizer = nullptr;
    const OpenPlayerProfileSignal* _openProfile = nullptr;
    DESCRIBE(RankingItem, (_background, _rankText, _nameText, _kingdomLevelText, _scoreText, _oddFrame, _evenFrame,
                           _medals, _medal, _accountImage, _myRankingIndicator, OnClick))
};

// The paged list of a ranking. It needs an AsyncLoader<RankingEntry>.
class AsyncScrollerRanking : public VerticalAsyncScroller<RankingEntry> {
    DESCRIBE(AsyncScrollerRanking, (), VerticalAsyncScroller<RankingEntry>)
};
