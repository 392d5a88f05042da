#pragma once
// What a DESCRIBE tells about a class. Only sources and registration files include this.
#include <boost/describe.hpp>
#include <boost/mp11.hpp>

namespace engine {

template <class T>
concept Number = std::is_arithmetic_v<T>;
template <class T>
concept Enumeration = std::is_enum_v<T>;
template <class T>
concept Described = boost::describe::has_describe_members<T>::value;

// The described class that T extends.
template <class T> using Bases = boost::describe::describe_bases<T, boost::describe::mod_any_access>;
template <class T> using BaseOf = typename boost::mp11::mp_front<Bases<T>>::type;
template <class T> constexpr bool HasBase = !boost::mp11::mp_empty<Bases<T>>::value;

}
