#include "setup.hpp"

#include "container.hpp"
#include "design.hpp"

namespace engine {

void BindMotion(Container& context);
void RegisterMotion(Design& design);

void BindServices(Container& context) { BindMotion(context); }

void RegisterComponents(Design& design) { RegisterMotion(design); }

}
