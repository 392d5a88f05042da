#include "extensions.hpp"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/core/node.hpp"
#include "engine/records/encoding.hpp"

int RoundToNextNumberStep(float value, int numberStep) {
    const int rounded = int(std::nearbyint(value)), rest = rounded % numberStep;
    return rest == 0 ? rounded : rounded + numberStep - rest;
}

engine::Colour ChangeSaturation(engine::Colour colour, float change) {
    const glm::vec3 light(colour);
    const float grey = std::sqrt(glm::dot(light * light, {0.299f, 0.587f, 0.114f}));
    return {grey + (light - grey) * change, 1};
}

static engine::Routine callAtEndOfFrame(engine::Callback<> action) {
    co_await engine::EndOfFrame();
    action();
}

void CallAfterOneFrame(engine::Component& host, engine::Callback<> action) { host.Start(callAtEndOfFrame(action)); }

std::string WWWHeaders::CreateAuthorization(const std::string& user, const std::string& password) {
    return "Basic " + engine::ToBase64(user + ':' + password);
}

WWWHeaders& WWWHeaders::AddAuthorizationHeader(const std::string& user, const std::string& password) {
    return AddHeaderField("Authorization", CreateAuthorization(user, password));
}

WWWHeaders& WWWHeaders::AddHeaderField(const std::string& name, const std::string& value) {
    if (!Table.emplace(name, value).second) throw std::invalid_argument("the header " + name + " is there already");
    return *this;
}
