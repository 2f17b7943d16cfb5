#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What a dying player drops.
class PlayerLootDropTable : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<PlayerLootDropTable>& type);
};

}
