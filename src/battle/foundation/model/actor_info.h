#pragma once

#include "battle/foundation/identity/identity.h"
#include "config/forward.h"
#include "engine/base/guid.h"

#include <string>

namespace Mechanic::Battle::Impl::Server
{

// An actor as telemetry names it.
struct ActorInfo
{
    using Identity = Shared::Component::Identity;

    std::string ActorId{};
    std::string ActorType{};
    bool IsDeveloper = false;
    // A/B flags, which only human players have
    std::string Flags{};

    static ActorInfo HumanPlayer(Lib::Engine::Guid playerId, bool isDeveloper, std::string flags);
    static ActorInfo BotPlayer(Identity identity);
    static ActorInfo DummyPlayer(Identity identity);
    // the type is the config's name
    static ActorInfo NonPlayerActor(const Shared::Configs::Actor::ActorConfig* config, Identity identity);
    static ActorInfo DeathZone();
    static ActorInfo Unknown() { return {}; }
};

}
