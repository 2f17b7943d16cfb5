#pragma once

#include "config/resources/resource_id.h"

namespace Lib::Engine::Resources
{

// For records that hold an asset or, while they travel, its number.
struct ResourceIdUtils
{
    // the asset that is there, or else that of the number
    template <class T>
    static T* GetFromId(std::uint16_t id, T*& resource)
    {
        if (id != 0 && !resource)
            resource = ResourceId<T>(id).Resource();
        return resource;
    }

    template <class T>
    static void ReplaceWithId(T*& resource, std::uint16_t& id)
    {
        id = ResourceId<T>::GetId(resource).Value();
        resource = nullptr;
    }
};

}
