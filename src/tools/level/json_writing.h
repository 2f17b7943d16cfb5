#pragma once

#include "engine/assets/value_writer.h"
#include "engine/describe/type_table.h"

namespace App::Level
{

template <class T>
Lib::Engine::JsonValue JsonOf(const T& value)
{
    using namespace Lib::Engine;
    return ValueWriter(Defaults::Write).Write(&value, *TypePointer<T>);
}

// An asset or component as files hold it, long lists packed. What it refers to is left out.
template <class T>
Lib::Engine::JsonValue::Object MembersOf(const T& object)
{
    using namespace Lib::Engine;
    ValueWriter writer(Defaults::LeaveOut);
    writer.PackListsFrom(256);
    auto members = writer.WriteMembers(&object, TypeOf<T>(), DefaultOf(TypeOf<T>()));
    members.insert(members.begin(), {"$type", NameInFiles(TypeOf<T>())});
    return members;
}

}
