/*
 * Tells the type builder how matchmaking rules nest: the config holds modes, and each mode holds
 * its stages. The JSON names keep a leading underscore that the C++ members lack, so renaming a
 * member leaves stored data readable as long as its JSON name stays.
 */
#include "config/battle_rules/matchmaking_config.h"

#include "config/ab/ab_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

void TeamMatchmakingStageData::Describe(TypeBuilder<TeamMatchmakingStageData>& type)
{
    type.Define({
        FIELD(Points, .Json = "_points"),
        FIELD(MaxWaitTime, .Json = "_maxWaitTime"),
        FIELD(DiffStart, .Json = "_diffStart"),
        FIELD(DiffEnd, .Json = "_diffEnd"),
    });
}

void TeamMatchmakingModeData::Describe(TypeBuilder<TeamMatchmakingModeData>& type)
{
    type.Define({
        FIELD(SquadCapacity, .Json = "_squadCapacity"),
        FIELD(Stages, .Json = "_stages"),
    });
}

void MatchmakingConfig::Describe(TypeBuilder<MatchmakingConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(Modes, .Json = "_modes"),
        FIELD(AllowIncompleteSquads),
    });
}

}
