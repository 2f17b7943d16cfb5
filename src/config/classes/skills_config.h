#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/assets/asset_ticket.h"

namespace Lib::Engine
{

class VideoClip;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The cards that every fighter has.
class SkillsConfig : public Lib::Engine::Asset
{
public:
    AB<CardConfig> DebugSkillCard;
    AB<CardConfig> DefaultManeuver;
    Lib::Engine::AssetTicketOf<Lib::Engine::VideoClip> DefaultTutorialVideo; // for cards without their own

    static void Describe(Lib::Engine::TypeBuilder<SkillsConfig>& type);
};

}
