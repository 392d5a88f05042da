#pragma once
#include "engine/core/container.hpp"

// Binds one object of each type to the context, in this order.
template <class... Services> void BindAll(engine::Container& context) { (context.Single<Services>(), ...); }
