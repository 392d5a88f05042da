#pragma once
// The publisher's small helpers, as far as the standard library and the engine do not have them.
#include <map>

#include "engine/core/colour.hpp"
#include "engine/core/event.hpp"

namespace engine {
class Component;
}

int RoundToNextNumberStep(float value, int numberStep);                      // 12.4 in steps of 5 is 15, and 10.2 is 10
engine::Colour ChangeSaturation(engine::Colour colour, float change);        // 0 is grey, 1 as it was; always opaque
void CallAfterOneFrame(engine::Component& host, engine::Callback<> action);  // at the end of this frame

// The headers of a request. None can be added twice.
struct WWWHeaders {
    static std::string CreateAuthorization(const std::string& user, const std::string& password);
    WWWHeaders& AddAuthorizationHeader(const std::string& user, const std::string& password);
    WWWHeaders& AddCookieHeader(const std::string& cookie) { return AddHeaderField("Cookie", cookie); }
    WWWHeaders& AddHeaderField(const std::string& name, const std::string& value);

    std::map<std::string, std::string> Table;
};
