#pragma once

#include "battle/actors/monster_family.h"
#include "battle/foundation/battle_types.h"
#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/game_config/content_attribute.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/base/ordered_map.h"

#include <optional>
#include <string>

namespace Lib::Engine
{

class Sprite;

}

namespace Lib::Engine::ECS
{

class Archetype;
class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// One kind of status that fighters can have.
class StatusConfig : public Lib::Engine::Asset
{
public:
    using FeedbackViews = Lib::Engine::Map<Actor::MonsterFamily, Lib::Engine::Ref<StatusFeedbackView>>;

    ContentAttribute Attributes;
    Lib::Engine::Ref<Lib::Engine::Sprite> Icon;
    std::string NameKey;

    // Immunity helps against it, and applying it is an attack.
    virtual bool IsNegative() const = 0;

    // Puts the status on the target, for `duration` seconds from the moment when somebody lets its timeline run.
    // `effect` is the effect that does so, or Entity::Null; `power` replaces the config's own amount. Returns the
    // status's holder, and Entity::Null for a target that is gone.
    virtual Entity CreateStatusHolder(ECS::EntityManager& entities, Entity effect, Entity target,
                                      std::optional<float> power, float duration) const = 0;

    // what shows the status on a carrier of this family
    Lib::Engine::Ref<StatusFeedbackView> GetsFeedBackView(Actor::MonsterFamily monsterFamily) const;
    const FeedbackViews& MonsterFamilyToFeedbackView() const { return _statusFeedbackViewOverrides; }

    static void Describe(Lib::Engine::TypeBuilder<StatusConfig>& type);

protected:
    // A holder without its status: that must be written into it.
    Entity CreateEmptyHolder(ECS::EntityManager& entities, ECS::Archetype types, Entity effect, Entity target,
                             float duration) const;

private:
    Lib::Engine::Ref<StatusFeedbackView> _defaultStatusFeedbackView;
    FeedbackViews _statusFeedbackViewOverrides;
};

using ABStatusConfig = AB<StatusConfig>;

}
