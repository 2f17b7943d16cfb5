#pragma once

#include "battle/foundation/components/status_components.h"
#include "engine/ecs/component_types.h"

#include <cstddef>

namespace Mechanic::Battle::Impl::Shared::System
{

// One type of status, for code that treats all alike.
struct StatusType
{
    template <class TStatus>
    static StatusType Of()
    {
        using Component::Motion::Status::StatusHolder;
        return {ECS::ComponentTypeOf<TStatus>(), ECS::ComponentTypeOf<StatusHolder<TStatus>>(),
                [](const void* holder) { return static_cast<const StatusHolder<TStatus>*>(holder)->IsNegative; }};
    }

    ECS::ComponentType Status;
    // begins with the status
    ECS::ComponentType Holder;
    bool (*IsNegative)(const void* holder);
};

}
