#pragma once

#include "engine_support/prefs/player_preference.h"

namespace App::Client::Meta
{

// The player has been led through the menus on this device.
inline const Lib::Engine::Prefs::PlayerPreference<bool> IS_TUTORIAL_FINISHED{"MetaTutorial#IsFinished", false};

}
