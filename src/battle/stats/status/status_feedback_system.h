#pragma once

#include "battle/foundation/world/system_groups.h"
#include "battle/stats/status/status_type.h"
#include "config/forward.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/archetype.h"

#include <type_traits>
#include <vector>

namespace Mechanic::Battle::Impl::Shared
{

namespace Component
{

class IdentityFabric;

}

namespace System
{

// A carrier and the config of what he carries. Clients see each pair once.
struct StatusTriggerConfig
{
    Entity Target;
    ResourceId<Configs::StatusConfig> Config;

    bool operator==(const StatusTriggerConfig&) const = default;
};

}

}

template <>
struct std::hash<Mechanic::Battle::Impl::Shared::System::StatusTriggerConfig>
{
    std::size_t operator()(const Mechanic::Battle::Impl::Shared::System::StatusTriggerConfig& key) const noexcept
    {
        return std::hash<Lib::Engine::ECS::Entity>()(key.Target) * 31 + key.Config.Value();
    }
};

namespace Mechanic::Battle::Impl::Shared::System
{

// Tells clients of statuses: keeps an entity on each fighter for each config that an enabled holder puts on him,
// whether or not he carries that status now. It goes with the holder it was made for; where another one still
// wants it, a new one follows in the next tick.
class AStatusFeedbackSystem : public ECS::System
{
public:
    // always, or the last feedback would stay
    static void Declare(ECS::SystemSchedule& runs) { runs.In<MotionSystemGroup>().Always(); }

protected:
    AStatusFeedbackSystem(StatusType type, bool dodgeOrInvis, Component::IdentityFabric& identityFabric)
        : _type(type),
          _dodgeOrInvis(dodgeOrInvis),
          _identityFabric(identityFabric)
    {}

    void OnCreate() override;
    void OnUpdate() override;

private:
    struct Feedback
    {
        ECS::Entity Entity;
        ECS::Entity Holder;
    };

    void PrepareForRemovingOutdatedStatusFeedbacks();
    void CreateStatusFeedbacks();
    void RemoveOutdatedStatusFeedbacks();
    bool CanShow(Entity target);

    StatusType _type;
    bool _dodgeOrInvis;
    Component::IdentityFabric& _identityFabric;
    ECS::Archetype _statusFeedbackArchetype;
    ECS::Query _statusHolderGroup;
    Lib::Engine::Map<StatusTriggerConfig, Feedback> _feedbacks;
    std::vector<StatusTriggerConfig> _outdated;
};

template <class TStatus>
class StatusFeedbackSystem final : public AStatusFeedbackSystem
{
public:
    explicit StatusFeedbackSystem(Component::IdentityFabric& identityFabric)
        : AStatusFeedbackSystem(StatusType::Of<TStatus>(),
                                std::is_same_v<TStatus, Component::Motion::Status::DodgeStatus> ||
                                    std::is_same_v<TStatus, Component::Motion::Status::InvisibilityStatus>,
                                identityFabric)
    {}
};

}
