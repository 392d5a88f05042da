#pragma once
#include "engine/core/log.hpp"
#include "engine/ui/label.hpp"

// Base of the rows in the scene "FeatureTests". Each row tests one service. The results are logged, and shown in the
// row.
class FeatureTest : public engine::Component {
protected:
    void tell(const std::string& text) const {
        engine::LogInfo(text);
        _answer->Owner().SetActive(true);  // hidden before the first result, to save space
        _answer->SetText(text);
    }

private:
    engine::Ref<engine::Label> _answer;
    DESCRIBE(FeatureTest, (_answer))
};
