#include "scene_data.hpp"

#include "engine/record_members.hpp"

template struct engine::RecordText<LoadedScenesData>;
