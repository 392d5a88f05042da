#include "controller.hpp"

namespace engine {

bool Controller::IsTrigger(const std::string& parameter) const {
    const auto found = Parameters.find(parameter);
    return found != Parameters.end() && found->second.IsTrigger;
}

}
