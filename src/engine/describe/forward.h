#pragma once

// What a header needs to declare `static void Describe(Lib::Engine::TypeBuilder<T>& type);` in a class
// or `void Describe(Lib::Engine::EnumBuilder<E>& values);` beside an enumeration.

namespace Lib::Engine
{

template <class T>
class TypeBuilder;
template <class E>
class EnumBuilder;

}
