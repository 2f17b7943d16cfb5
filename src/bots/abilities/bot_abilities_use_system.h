#pragma once

#include "bots/abilities/bot_abilities.h"

#include <optional>

namespace Mechanic::Battle::Impl::Shared::System
{

class CastingSystem;

// Presses a bot's buttons: the first ability that his mode allows and that reaches his target, and the first consumable
// that fits his need. The players' rules decide what comes of it.
class BotAbilitiesUseSystem final : public ECS::System
{
public:
    // Within this share of an ability's reach he fires at once; beyond it, in one tick of ten.
    static constexpr float SURE_FIRE_RADIUS_FACTOR = 0.7f;
    static constexpr float NOT_TARGETED_ABILITY_RADIUS = 4;

    static void Declare(ECS::SystemSchedule& runs);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // the way to his target
    struct Aim
    {
        Vector2 From;
        Vector2 Direction;
        float Distance;
    };

    void UpdateBot(Entity bot);
    std::optional<Aim> FindAim(Entity bot);
    void UseFirstAbility(Entity bot, const std::optional<Aim>& aim);
    void UseFirstConsumable(Entity bot, const std::optional<Aim>& aim);
    bool IsLowOnHealth(Entity bot);
    void UseAbility(Entity bot, const Configs::AbilityConfig& ability, Configs::AbilityType type,
                    std::optional<Vector2> aim);
    const Configs::BotPreferences& PreferencesOf(Entity bot);

    BotAbilitiesSystem* _botAbilitiesSystem = nullptr;
    BotConsumablesSystem* _botConsumablesSystem = nullptr;
    BotWorldStateSystem* _botWorldStateSystem = nullptr;
    CastingSystem* _castingSystem = nullptr;
    std::int32_t _layerMask = 0;
    ECS::Query _botGroup;

    // seconds until he may start another ability
    std::unordered_map<Entity, float> _botToCastDelay; // never walked
};

}
