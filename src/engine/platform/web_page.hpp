#pragma once
#include <map>

#include "engine/core/describe.hpp"
#include "engine/ui/layout.hpp"

namespace engine {

// A message from a page to the game, sent by a link like  quillop://Path?name=value.  The values stay escaped.
struct PageMessage {
    std::string Path;
    std::map<std::string, std::string> Arguments;
};

// A web page inside the game. It fills its canvas, is hidden at first, and is closed together with its node.
class WebPage : public Component {
public:
    virtual void Load(const std::string& address) = 0;
    virtual void Show(float fadeSeconds) = 0;
    virtual void SetInsets(Edges insets) = 0;
    virtual void EvaluateScript(const std::string& script) = 0;

    bool OpensLinksOutside = false;

    Event<std::string> OnLoadBegin;
    Event<bool, std::string> OnLoadComplete;  // whether it has succeeded, and the reason if not
    Event<std::string> OnScriptFinished;
    Event<PageMessage> OnMessage;
    Event<> OnShouldClose;

    DESCRIBE(WebPage, ())
};

}
