#pragma once

#include "config/scenarios/general_config.h"

// How much of an effect is shown: from level 0, all of it, to the config's MaxLOD.
namespace App::Client::Battle::Views
{

// of this moment, by the player's graphics quality and the frame rate of the last second
int GetLOD();

// `ratio` is the frame rate as a share of the target.
int GetLOD(const Mechanic::Battle::Impl::Shared::Configs::GeneralConfig& config, int qualityTier, float ratio);

}
