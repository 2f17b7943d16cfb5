#pragma once

#include "battle/foundation/battle_types.h"

namespace App::Client::Battle::Audio
{

struct AudioEffect
{
    void Serialize(Lib::Engine::Streams::INetworkStream&) {}
};

}
