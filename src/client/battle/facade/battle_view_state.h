#pragma once

#include "battle/foundation/model/battle_player_finish_data.h"
#include "battle/foundation/model/battle_settings.h"
#include "net/battle/protocol/deploy_settings.h"

#include <memory>

namespace App::Client::Battle::State
{

// What a battle's screens follow. It is also fired in each frame that has applied a snapshot.
struct BattleViewState
{
    enum class Stage
    {
        Deployment = 0,
        Battle = 1,
        Results = 2,
        Tutorial = 3, // its end
    };

    // none before the first; each answer is a new record
    std::shared_ptr<const Mechanic::Deploy::Model::DeploySettings> DeploySettings;

    Mechanic::Battle::Model::BattleSettings BattleSettings = Mechanic::Battle::Model::BattleSettings::CreateEmpty();

    // none until the result has come
    std::shared_ptr<const Mechanic::Battle::Model::BattlePlayerFinishData> BattleFinishData;

    Stage CurrentStage = Stage::Deployment;
};

}
