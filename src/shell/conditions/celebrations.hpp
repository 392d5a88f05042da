#pragma once
#include "interface_conditions.hpp"

// Counts as a speech of the advisor while its node is switched on.
class AdvisorSpeechSignaler : public ComponentEnabledSignaler {
    DESCRIBE(AdvisorSpeechSignaler, (), ComponentEnabledSignaler)
};

// Keeps celebrations apart: they play one at a time, never behind a popup, and no tutorial step begins meanwhile.
class Celebrations : public engine::Object {
public:
    explicit Celebrations(ComponentEnabledSignal& components)
        : _popups(components.CountOf(typeid(PopupViewEnabledSignaler))),
          _speeches(components.CountOf(typeid(AdvisorSpeechSignaler))) {}

    bool IsPopupOpen() const { return *_popups > 0; }
    bool IsCovered() const { return IsPopupOpen() || *_speeches > 0; }
    bool IsPlaying() const { return _playing > 0; }
    bool MayBegin() const { return !IsCovered() && !IsPlaying(); }

    // Waits until a celebration may begin, and until that was possible for `quietFrames` frames in a row.
    engine::Routine WaitForTurn(int quietFrames = 0);

    engine::Subscription Begin() {  // the celebration plays until the subscription ends
        ++_playing;
        return engine::Subscription([this] { --_playing; });
    }

private:
    const Observable<int>& _popups;
    const Observable<int>& _speeches;
    int _playing = 0;
};
