/*
 * Holds one scene reference for each of the two mannequins and picks between them by a flag; it
 * creates no node itself.
 */
#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/ref.h"

namespace Lib::Engine
{

class SceneNode;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The characters that menus dress.
class MannequinConfig : public Lib::Engine::Asset
{
public:
    Lib::Engine::Ref<Lib::Engine::SceneNode> FemaleMannequin;
    Lib::Engine::Ref<Lib::Engine::SceneNode> MaleMannequin;

    // Hands out the config's own reference, not a copy, so it is valid only as long as this
    // config.
    const auto& GetMannequin(bool isMale) const { return isMale ? MaleMannequin : FemaleMannequin; }

    static void Describe(Lib::Engine::TypeBuilder<MannequinConfig>& type);
};

}
