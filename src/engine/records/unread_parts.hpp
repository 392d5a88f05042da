#pragma once
#include "records.hpp"

namespace engine {

// Reads a record that will be saved again, and remembers what this version of the game cannot read: damaged values, and
// what a newer version has added. It is written back with the record, unless its value has changed since.
class UnreadParts {
public:
    template <class T> void Read(const Json& stored, T& target) {
        const auto read = std::make_shared<State>(State{stored});
        read->Notes = RecordText<T>::TakeWhatFits(read->Stored, target);
        _state.reset();
        if (read->Notes.Unread.empty()) return;
        read->Loaded = Json::Parse(StringSerializationAPI::Serialize(target));
        _state = read;
    }
    std::string AddTo(std::string record) const;  // takes and returns the annotated text of the record

private:
    struct State {
        Json Stored;
        JsonNotes Notes = {};
        Json Loaded = {};  // the record as it was written right after it was read

        Json Merge(const Json& stored, const Json& loaded, const Json& current) const;
        Json MergeMembers(const Json& stored, const Json& loaded, const Json& current) const;
        std::optional<bool> IsSame(const Json& stored, const Json& loaded, const Json& current) const;
        Json MergeItems(const Json& stored, const Json& loaded, const Json& current) const;
    };
    std::shared_ptr<const State> _state;  // null if everything was read
};

}
