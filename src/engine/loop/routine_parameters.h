#pragma once

#include <string>
#include <string_view>
#include <type_traits>

// The compiler refuses parameters that a routine would outlive: it runs on after its caller's statement,
// when a temporary behind a `const T&`, a `T&&` or a string_view is gone. Pass values, or `T&` to something
// that lives longer.

namespace Lib::Engine
{

template <class Parameter>
inline constexpr bool BindsToTemporary =
    std::is_rvalue_reference_v<Parameter> || std::is_same_v<std::remove_cvref_t<Parameter>, std::string_view> ||
    (std::is_lvalue_reference_v<Parameter> && std::is_const_v<std::remove_reference_t<Parameter>>);

// The first one may be the object of a const member function, or a lambda itself. Numbers, texts,
// containers, smart pointers and functions are neither.
template <class Parameter, class T = std::remove_cvref_t<Parameter>>
inline constexpr bool IsObjectItself =
    std::is_lvalue_reference_v<Parameter> && std::is_class_v<T> && !std::is_same_v<T, std::string_view> && !requires {
        typename T::value_type;
    } && !requires { typename T::element_type; } && !requires { typename T::result_type; };

template <class... Parameters>
inline constexpr bool AreSafeParameters = true;

template <class First, class... Rest>
inline constexpr bool AreSafeParameters<First, Rest...> =
    (IsObjectItself<First> || !BindsToTemporary<First>) && !(BindsToTemporary<Rest> || ...);

// The routine is the call of a lambda with captures, which die with the lambda.
template <class... Parameters>
inline constexpr bool IsCallOfLambda = false;

template <class First, class... Rest>
inline constexpr bool IsCallOfLambda<First, Rest...> =
    IsObjectItself<First> && !std::is_empty_v<std::remove_cvref_t<First>> &&
    requires { &std::remove_cvref_t<First>::operator(); };

}
