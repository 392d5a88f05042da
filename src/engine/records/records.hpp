#pragma once
#include <map>
#include <optional>
#include <set>

#include "json.hpp"

namespace engine {

// What a reader notes about the parts of a text, so that the record can be written back.
struct JsonNotes {
    std::set<const Json*> Unread;                        // does not fit, or is unknown to this version of the game
    std::map<const Json*, std::string_view> Identities;  // by record: the member that tells it from others of its type
};

// Turns values of one type into JSON and back. A source file that includes record_members.hpp makes it available to all
// others with
//     template struct engine::RecordText<TownData>;
template <class T> struct RecordText {
    static void Put(JsonWriter& writer, const T& value);
    // Throws a JsonError if the text does not describe a T. False if parts of an annotated text were left out.
    static bool Take(const Json& json, JsonForm form, T& target);
    // Fills the target from an annotated text as far as possible, also if the text has an unknown version.
    static JsonNotes TakeWhatFits(const Json& json, T& target);
    static std::string TypeName();
};

template <class T> std::string ToJson(const T& value) {
    JsonWriter writer(JsonForm::Plain);
    RecordText<T>::Put(writer, value);
    return writer.Finish();
}

// Members that the text lacks keep the values of a new T. Members that it has are replaced as a whole.
template <class T> T FromJson(std::string_view text) {
    T value{};
    RecordText<T>::Take(Json::Parse(text), JsonForm::Plain, value);
    return value;
}

// JSON for saves, which are kept for years, and for the game's server. A record may name its type and version, and its
// earlier version, from which it can be constructed:
//     static constexpr auto TypeName = "Velmora.TownData";
//     static constexpr auto Version = "TownData_v3";
//     using Previous = TownData_v2;
// A record of which a list has several may name the member that tells them apart. What a newer version of the game has
// added to each then stays with it when the list changes:
//     static constexpr auto Identity = "CardID";
struct StringSerializationAPI {
    template <class T> static std::string Serialize(const T& value) {
        JsonWriter writer(JsonForm::Annotated);
        RecordText<T>::Put(writer, value);
        return writer.Finish();
    }
    // Like Serialize, for a place that takes records of all types: the text also has the name of the type.
    template <class T> static std::string SerializeObject(const T& value) {
        return withType(Serialize(value), RecordText<T>::TypeName());
    }
    // Empty if the text is no JSON. A member that does not fit is left out.
    template <class T> static std::optional<T> Deserialize(std::string_view text) {
        std::optional<T> value;
        if (const Json json = parse(text); json.Kind != Json::Null) {
            value.emplace();
            RecordText<T>::Take(json, JsonForm::Annotated, *value);
        }
        return value;
    }
    // Throws a JsonError if any part does not fit.
    template <class T> static void ReadWhole(const Json& json, T& target) {
        if (!RecordText<T>::Take(json, JsonForm::Annotated, target)) throw JsonError("parts of it cannot be read");
    }

private:
    static std::string withType(std::string text, const std::string& type);
    static Json parse(std::string_view text);
};

}
