#pragma once

#include "battle/foundation/model/character_profile.h"

#include <optional>
#include <string>

namespace App::Client::Meta::States
{

struct PlayerProfileState
{
    std::optional<Mechanic::Profile::Model::CharacterProfile> Profile; // none before the first answer
    std::string CurrentBattleScenario;
    std::string Region;
    std::string PublicCode; // by which others ask for friendship
};

}
