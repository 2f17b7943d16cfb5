#pragma once

#include "engine/scene/scene_behaviour.h"

namespace Mechanic::Battle::Impl::Client::Component
{

// The layer of detail of the particle systems on its node and below. They show while it is at least the present level.
class LODComponent : public Lib::Engine::SceneBehaviour
{
public:
    std::int32_t LOD = 4; // from 0, the finest, to 4

    static void Describe(Lib::Engine::TypeBuilder<LODComponent>& type);
};

}
