/*
 * Supplies a scrolling list of numbers to test with: NumberList gets its pages from NumberSource,
 * the answers come in a later frame, and a NumberRow shows each number. NumberListDesign holds the
 * objects that tie these together.
 */
#pragma once
#include "toolkit/lists/paged_list.hpp"
#include "toolkit/pictures/player_picture.hpp"

// A row for a number. It is 90, 100 or 110 units high, and can show one of 50 pictures.
class NumberRow : public AsyncItem<int> {
public:
    engine::Ref<PlayerPicture> Picture;
    bool ShowsPicture = false;

private:
    void show(const int& number) override {
        // Without abs a negative number would leave the range, since -1 % 3 is -1 and gives 80.
        // For 7 the height is 90 + 10 * 1 = 100.
        engine::Rect::In(Owner()).SetHeight(90 + 10 * (std::abs(number) % 3));
        if (ShowsPicture) Picture->ShowKey("/pictures/" + std::to_string(number % 50 + 1));
    }
    DESCRIBE(NumberRow, (Picture, ShowsPicture))
};

// Returns the numbers from 0 on, one frame after each request.
class NumberSource : public AsyncLoader<int> {
public:
    int Total = 10000;
    int Failures = 0;  // number of the next requests that fail
    std::vector<int> Asked;

    void LoadItems(int start, int number, engine::Callback<std::vector<int>> succeeded,
                   engine::Callback<> failed) override {
        Asked.push_back(start);
        std::vector<int> page;
        // The page is fixed when it is asked for. With a Total of 10000, a start of 9990 and a
        // number of 20 it holds 9990 to 9999; from 10000 on it is empty.
        for (int value = start; value < std::min(start + number, Total); ++value) page.push_back(value);
        // Each request lowers Failures, even below zero, so a test must set it afresh rather than
        // add to it.
        if (Failures-- > 0) _answers.push_back(failed);
        else _answers.push_back([=] { succeeded(page); });
    }

private:
    void OnFrame(float) override {
        // The list is emptied first, because an answer may ask for another page and so add to
        // _answers during the loop; that one waits for the next frame.
        for (const auto& answer : std::exchange(_answers, {})) answer();
    }
    std::vector<engine::Callback<>> _answers;
    DESCRIBE(NumberSource, (Total, Failures))
};

class NumberList : public VerticalAsyncScroller<int> {
    DESCRIBE(NumberList, (), VerticalAsyncScroller<int>)
};

inline constexpr auto NumberListDesign = R"([
    { "name": "Portraits", "PortraitDatabase": { "Portraits": [] } },
    { "name": "Row", "Rect": { "height": 100 }, "PlayerPicture": {}, "NumberRow": {} },
    { "name": "PictureRow", "use": "Row", "NumberRow": { "ShowsPicture": true } },
    { "name": "End", "Rect": { "height": 50 },
      "AsyncScrollerLoading": { "_activeWhenLoading": "#More", "_activeWhenEnd": "#Done" },
      "children": [ { "name": "More" }, { "name": "Done" } ] },
    { "name": "List", "Rect": { "height": 1000 }, "AsyncTextureLoader": {}, "NumberSource": {},
      "NumberList": { "_prefab": "Row", "_loadingPrefab": "End", "_direction": "Down",
                      "_loadingOverlay": "#Loading", "_emptyOverlay": "#Empty" },
      "children": [ { "name": "Loading" }, { "name": "Empty" } ] } ])";
