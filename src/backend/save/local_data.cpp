#include "local_data.hpp"

#include "engine/records/record_members.hpp"

using namespace engine;

using Counts = std::map<std::string, std::int64_t>;

void LocalData::CountSaveOf(const std::string& device) {
    std::string& text = Data[SaveOrder::Key];
    Counts counts;
    Guard(typeid(*this), [&] {
        if (!text.empty()) counts = FromJson<Counts>(text);
    });
    if (DeviceId) counts.try_emplace(*DeviceId, 0);  // an older version of the game has counted nothing
    ++counts[device];
    text = ToJson(counts);
    DeviceId = device;
}

SaveOrder LocalData::Order() const {
    const auto counts = Data.find(SaveOrder::Key);
    return {DeviceId, counts == Data.end() ? "" : counts->second};
}

template struct engine::RecordText<Counts>;
template struct engine::RecordText<LocalData>;
