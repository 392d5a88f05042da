#pragma once
#include <string>
#include <vector>

namespace engine {

// Writes a message like "there is no sound bel; is it bell?"
std::string DescribeUnknown(const std::string& kind, const std::string& name, const std::vector<std::string>& known);

}
