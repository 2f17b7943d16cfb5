#include "server/results/human_player_guid_extractor.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"

namespace Mechanic::Battle::Impl::Server
{

std::optional<Lib::Engine::Guid> HumanPlayerGuidExtractor::TryGetPlayerGuid(Entity entity) const
{
    if (!_entityManager.Has<Shared::Component::Snapshot::TagPlayer>(entity))
        return {};
    if (_entityManager.Has<Component::BotIdComponent>(entity) || _entityManager.Has<Component::TagDummy>(entity))
        return {};

    auto player = _consumersHolder.GetPlayerId(Shared::Component::Identity::SubjectOf(_entityManager, entity).Id);
    return player.IsZero() ? std::nullopt : std::optional(player);
}

}
