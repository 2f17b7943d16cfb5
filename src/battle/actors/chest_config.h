/*
 * Config of a chest, which adds experience and a loot table to what a summonable actor has.
 */
#pragma once

#include "battle/actors/summon_actor_config.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// The first damage opens it.
class ChestConfig final : public ASummonActorConfig
{
public:
    std::uint32_t Experience = 0;
    AB<Configs::LootDropTable> LootDropTable;

    // Has no double braces, so unlike the key of a monster it isn't one still to be localized.
    std::string GetActorNameKeyForRegExp() const override { return "chest"; }
    Configs::LootDropTable* GetLootDropTable() const override;

    static void Describe(Lib::Engine::TypeBuilder<ChestConfig>& type);

protected:
    ECS::Archetype GetSpecificActorComponentTypes() const override;
    void InitSpecificActorComponents(ECS::EntityManager& entities, Entity chest) const override;
};

}
