/*
 * Builds the telemetry names of the different kinds of actors, mostly from a prefix and the
 * identity.
 */
#include "battle/foundation/model/actor_info.h"

#include "battle/actors/actor_config.h"

#include <fmt/format.h>

namespace Mechanic::Battle::Impl::Server
{

ActorInfo ActorInfo::HumanPlayer(Lib::Engine::Guid playerId, bool isDeveloper, std::string flags)
{
    return {playerId.ToString(), "player", isDeveloper, std::move(flags)};
}

ActorInfo ActorInfo::BotPlayer(Identity identity)
{
    // The whole packed value is used: object 7 of owner 0 gives "bot_7". Fields not named keep
    // their defaults.
    return {.ActorId = fmt::format("bot_{}", identity.Value), .ActorType = "bot"};
}

ActorInfo ActorInfo::DummyPlayer(Identity identity)
{
    return {.ActorId = fmt::format("dummy_{}", identity.Value), .ActorType = "dummy"};
}

ActorInfo ActorInfo::NonPlayerActor(const Shared::Configs::Actor::ActorConfig* config, Identity identity)
{
    // A missing config is allowed and gives the type "null".
    return {.ActorId = fmt::format("mob_{}", identity.Value), .ActorType = config ? config->Name() : "null"};
}

// The id stays empty, so only the type tells this actor from an unknown one.
ActorInfo ActorInfo::DeathZone() { return {.ActorType = "death_zone"}; }

}
