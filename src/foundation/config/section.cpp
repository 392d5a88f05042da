/*
 * Finds a part of the configuration by its type: Section goes through the described members of
 * Config and returns the one whose type is T. The instantiation at the end makes this function for
 * each member type, so users can link to it without seeing Config.
 */
#include "section.hpp"

#include <tuple>

#include "config.hpp"
#include "engine/core/described.hpp"

using ConfigParts = boost::describe::describe_members<Config, boost::describe::mod_any_access>;

template <class Member> using ConfigPart = std::remove_cvref_t<decltype(std::declval<Config>().*Member::pointer)>;

template <class T> const T& Section(const ConfigService& config) {
    const Config& all = config.Config();
    const T* section = nullptr;
    boost::mp11::mp_for_each<ConfigParts>([&](auto member) {
        // Each part needs a type of its own; of two members with the same type, the last would be
        // returned.
        if constexpr (std::same_as<T, ConfigPart<decltype(member)>>) section = &(all.*member.pointer);
    });
    return *section;
}

// The users see only the declaration. This makes the function for every part of the configuration.
template <class> struct SectionsOf;
template <template <class...> class List, class... Members> struct SectionsOf<List<Members...>> {
    // Taking the addresses is what makes the compiler generate the functions.
    static auto All() { return std::tuple(&Section<ConfigPart<Members>>...); }
};
template struct SectionsOf<ConfigParts>;
