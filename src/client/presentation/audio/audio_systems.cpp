#include "client/presentation/audio/audio_systems.h"

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/presentation/audio/actor_audio_holder.h"
#include "config/loot/loot_config.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"

namespace App::Client::Battle::Audio
{

using Mechanic::Battle::Events::Payload::DamageEvent;
using Mechanic::Battle::Events::Payload::DeathEvent;
using Mechanic::Battle::Events::Payload::LootPickedUpEvent;
using Mechanic::Battle::Impl::Client::FindView;
using Mechanic::Battle::Impl::Client::IdentityProxy;
using Mechanic::Battle::Impl::Client::Component::TagCameraTarget;
using Mechanic::Battle::Impl::Client::Component::TagDataFromServer;
using Mechanic::Battle::Impl::Shared::Component::Identity;
using Mechanic::Battle::Impl::Shared::Component::Snapshot::TagPlayer;
using Mechanic::Battle::Impl::Shared::Component::Stats::TagDead;
using Mechanic::Battle::Impl::Shared::Component::Stats::TagKnockedDown;

void AudioEventsSystem::OnCreate()
{
    _damage = MakeQuery().All<DamageEvent, TagDataFromServer>();
    _deaths = MakeQuery().All<DeathEvent, TagDataFromServer>();
    _pickedLoot = MakeQuery().All<LootPickedUpEvent, TagDataFromServer>();
    _down = MakeQuery().All<TagDataFromServer, TagPlayer, TagKnockedDown, Identity>();
    _standing = MakeQuery().All<TagDataFromServer, TagPlayer, Identity>().None<TagKnockedDown, TagDead>();
}

void AudioEventsSystem::ProfiledUpdate()
{
    auto& entities = EntityManager();
    auto find = [&](std::uint32_t identity) {
        return entities.Find<ActorAudioHolder>(FindView(_identities, identity));
    };

    // who dies of a blow cries only once
    _deaths.ForEach([&](DeathEvent& event) {
        if (auto* actor = find(event.Identity))
            actor->PlayerDeathSound();
    });
    _damage.ForEach([&](DamageEvent& event) {
        if (auto* actor = find(event.Identity))
            actor->PlayDamageSound();
    });
    _pickedLoot.ForEach([&](LootPickedUpEvent& event) {
        if (!entities.Has<TagCameraTarget>(FindView(_identities, event.ActorIdentity)))
            return;
        if (auto* loot = event.LootConfigId.Resource(); loot && loot->PickupAudioKey)
            loot->PickupAudioKey->GetAudioData().Play();
    });

    auto setDown = [&](bool isDown) {
        return [&, isDown](Identity& identity) {
            if (auto* fighter = find(identity.Value))
                fighter->SetDown(isDown);
        };
    };
    _down.ForEach(setDown(true));
    _standing.ForEach(setDown(false));
}

void AudioListenerSystem::OnCreate() { RequireSingleton<TagCameraTarget>(); }

void AudioListenerSystem::ProfiledUpdate()
{
    auto* followed = EntityManager().Find<IdentityProxy>(EntityManager().SingletonEntity<TagCameraTarget>());
    if (!followed)
        return;
    if (!_listener)
        MakeListener();
    _listener->GetTransform().SetPosition(followed->GetTransform().Position());
}

void AudioListenerSystem::MakeListener()
{
    std::vector<Lib::Engine::AudioListener*> others;
    Lib::Engine::FindAll(others, true);
    for (auto* other : others)
        Destroy(*other);
    _listener = Lib::Engine::MakeNode("MainPlayerAudioListener").AddComponent<Lib::Engine::AudioListener>();
}

void AudioListenerSystem::OnDestroy()
{
    if (_listener)
        Destroy(_listener->Node());
}

}
