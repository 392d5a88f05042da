#pragma once
#include "engine/core/log.hpp"
#include "engine/ui/label.hpp"

// A row of the scene "FeatureTests". It tries one service and tells what it sees, in the log and on the row.
class FeatureTest : public engine::Component {
protected:
    void tell(const std::string& text) const {
        engine::LogInfo(text);
        _answer->Owner().SetActive(true);  // until then the row is shorter
        _answer->SetText(text);
    }

private:
    engine::Ref<engine::Label> _answer;
    DESCRIBE(FeatureTest, (_answer))
};
