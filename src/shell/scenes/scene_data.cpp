#include "scene_data.hpp"

#include "engine/records/record_members.hpp"

template struct engine::RecordText<LoadedScenesData>;
