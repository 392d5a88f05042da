#include "setup.hpp"

#include "container.hpp"
#include "design.hpp"

namespace engine {

void BindServices(Container&) {}

void RegisterComponents(Design&) {}

}
