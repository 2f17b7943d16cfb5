#pragma once

#include "engine/assets/pending_load.h"

namespace App::Client::Shared::States
{

struct AsyncResourceState
{
    // the download of what battles need
    Lib::Engine::PendingLoad<> BattleLoadHandle;
};

}
