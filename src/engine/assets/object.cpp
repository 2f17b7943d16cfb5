/*
 * Gives each Object a slot in one table for its lifetime. Leaving a slot raises its generation, so
 * old handles stop matching, and puts it on a chain of free slots that Enter uses first.
 */
#include "engine/assets/object.h"

#include "engine/assets/living_objects.h"
#include "engine/base/type_name.h"

#include <typeinfo>
#include <vector>

namespace Lib::Engine
{

namespace
{

std::vector<ObjectTable::Entry>& Entries()
{
    // Slot 0 is a filler that is never given out, so index 0 can mean "none" in handles and in the
    // free chain.
    static auto& entries = *new std::vector<ObjectTable::Entry>(1);
    return entries;
}

std::uint32_t firstFree = 0;

ObjectHandle Enter(Object* object)
{
    auto& entries = Entries();
    auto index = firstFree;
    if (index != 0)
    {
        firstFree = entries[index].NextFree;
    }
    else
    {
        index = static_cast<std::uint32_t>(entries.size());
        entries.push_back({});
        // Growing may move the array, and ObjectHandle::Find reads through this pointer.
        ObjectTable::Entries = entries.data();
    }
    entries[index].Target = object;
    return {index, entries[index].Generation};
}

void Leave(ObjectHandle handle)
{
    auto& entry = Entries()[handle.Index];
    entry.Target = nullptr;
    // an entry whose generations are used up is never taken again
    if (++entry.Generation == 0)
        return;
    entry.NextFree = firstFree;
    firstFree = handle.Index;
}

}

std::vector<Object*> LivingObjects()
{
    std::vector<Object*> objects;
    for (auto& entry : Entries())
        if (entry.Target)
            objects.push_back(entry.Target);
    return objects;
}

Object::Object() : _handle(Enter(this)) {}

Object::~Object() { Expire(); }

void Object::Expire()
{
    // The destructor follows an earlier Expire; leaving twice would put the slot on the chain
    // twice.
    if (!IsExpired())
        Leave(_handle);
}

std::string Object::Text() const { return Name() + " (" + ShortTypeName(typeid(*this)) + ")"; }

}
