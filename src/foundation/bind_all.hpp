#pragma once
#include "engine/core/container.hpp"

// One of each for the context, in this order.
template <class... Services> void BindAll(engine::Container& context) { (context.Single<Services>(), ...); }
