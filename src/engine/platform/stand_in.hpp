#pragma once
#include "engine/core/container.hpp"

namespace engine {

// The desktop's version of a service that a phone has. Like the real one, it never answers within the call.
class StandIn : public Hooks {
protected:
    void later(Callback<> answer) { _answers.push_back(std::move(answer)); }

private:
    void EarlyTick(float) override {
        for (const Callback<>& answer : std::exchange(_answers, {})) Guard(typeid(*this), answer);
    }

    std::vector<Callback<>> _answers;
};

}
