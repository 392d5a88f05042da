#pragma once
#include "records.hpp"

namespace engine {

// Reads a record that will be saved again, and remembers the parts that do not fit: a damaged value, or what a newer
// version of the game has added. They are written back with the record, unless their value has changed since.
class UnreadParts {
public:
    template <class T> void Read(const Json& stored, T& target) {
        const auto read = std::make_shared<State>(State{stored});
        read->Unread = RecordText<T>::TakeWhatFits(read->Stored, target);
        _state.reset();
        if (read->Unread.empty()) return;
        read->Loaded = Json::Parse(StringSerializationAPI::Serialize(target));
        _state = read;
    }
    std::string AddTo(std::string record) const;  // takes and returns the annotated text of the record

private:
    struct State {
        Json Stored;
        JsonParts Unread = {};
        Json Loaded = {};  // the record as it was written right after it was read

        Json Merge(const Json& stored, const Json& loaded, const Json& current) const;
        Json MergeMembers(const Json& stored, const Json& loaded, const Json& current) const;
        Json MergeItems(const Json& stored, const Json& loaded, const Json& current) const;
    };
    std::shared_ptr<const State> _state;  // null if everything was read
};

}
