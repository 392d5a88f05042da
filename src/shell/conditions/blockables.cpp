#include "blockables.hpp"

#include "condition.hpp"
#include "engine/design/register.hpp"

template <class... Enumerations> static engine::Names namesIn() {
    engine::Names names;
    const auto add = [&](auto each) { names.push_back(each.name); };
    (boost::mp11::mp_for_each<boost::describe::describe_enumerators<Enumerations>>(add), ...);
    return names;
}

static BlockableID numbered(const std::string& deed, ProducerType type) {
    return deed + std::to_string(static_cast<int>(type));
}

void Read(engine::Reader& reader, const engine::Value& value, BlockableID& target) {
    if (!value.IsRecord() || value.Parts.size() != 1) {
        static const auto known = namesIn<GlobalBlockableID, RegionBlockableID, TownBlockableID, InventoryItemType>();
        target = value.Text;
        reader.Expect(value, "blockable id", value.Text, known);
        return;
    }
    const auto& [deed, object] = value.Parts.front();
    if (!deed.ends_with("Producer")) {
        target = deed + object.Text;
        return;
    }
    ProducerType type{};
    Read(reader, object, type);
    target = numbered(deed, type);
}

BlockableID SelectProducerID(ProducerType type) { return numbered("SelectProducer", type); }
BlockableID DeselectProducerID(ProducerType type) { return numbered("DeselectProducer", type); }
BlockableID TapTownID(const std::string& locationID) { return "TapTown" + locationID; }

bool BlockableService::IsBlockableIDBlocked(const BlockableID& id) { return entryOf(id).IsBlocked; }

engine::Subscription BlockableService::Watch(const BlockableID& id, engine::Callback<> listener) {
    engine::Subscription watching = entryOf(id).OnChanged.Subscribe(listener);
    listener();
    return watching;
}

void BlockableService::SetBlockable(const BlockableID& id, bool isBlocked) {
    Entry& entry = entryOf(id);
    if (std::exchange(entry.IsBlocked, isBlocked) != isBlocked) entry.OnChanged();
}

void BlockableService::BlockAllBut(const IDs& ids, Defaults defaults) {
    _waitingForEnd.End();
    _exclusive = defaults;
    for (const BlockableID& id : ids) SetBlockable(id, false);
    for (const auto& [id, entry] : _entries)
        if (!std::ranges::count(ids, id)) SetBlockable(id, isBlockedWithAll(id));
}

void BlockableService::BlockAllButUntil(Condition& isOver, const IDs& ids, Defaults defaults) {
    if (isOver.ConditionFulfilled()) return;
    BlockAllBut(ids, defaults);
    _waitingForEnd = isOver.OnConditionFulfilledChange({this, &BlockableService::UnblockEverything});
}

void BlockableService::UnblockEverything() {
    _waitingForEnd.End();
    _exclusive.reset();
    for (const auto& [id, entry] : _entries) SetBlockable(id, false);
}

void BlockableService::AddDefaultUnblockID(const IDs& ids) { _defaultUnblockIDs.insert(ids.begin(), ids.end()); }

void BlockableService::RemoveDefaultUnblockID(const IDs& ids) {
    for (const BlockableID& id : ids) _defaultUnblockIDs.erase(id);
}

BlockableService::Entry& BlockableService::entryOf(const BlockableID& id) {
    return _entries.try_emplace(id, isBlockedWithAll(id)).first->second;
}

bool BlockableService::isBlockedWithAll(const BlockableID& id) const {
    return _exclusive && !(_exclusive == Defaults::Unblocked && _defaultUnblockIDs.contains(id));
}
