#pragma once
#include "engine/ui/scroll_view.hpp"
#include "shell/conditions/blockables.hpp"

// Scrolls a row back to its start, where its button is, some seconds after the player has moved it. While a tutorial
// blocks the row, it stays there.
class LevelRowKeeper : public engine::Component {
public:
    void Construct(BlockableService& blockables) { _blockables = &blockables; }

private:
    void OnFrame(float seconds) override;

    engine::Ref<engine::ScrollView> _row;
    float _idleTimeout = 3;
    BlockableService* _blockables = nullptr;
    float _idleSeconds = 0;
    float _position = 0;  // the scroll position in the last frame
    DESCRIBE(LevelRowKeeper, (_row, _idleTimeout))
};
