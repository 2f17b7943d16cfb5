#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What may drop, and how a drop is drawn.
class LootDropTable : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<LootDropTable>& type);
};

}
