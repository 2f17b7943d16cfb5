#include "client/presentation/loot/flying_loot.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "client/presentation/audio/audio_effect_static.h"
#include "client/presentation/equipment/equipment_proxy.h"
#include "client/presentation/equipment/mannequin.h"
#include "config/game_config/game_config_provider.h"
#include "config/loot/loot_config.h"
#include "core/math/vector_extension.h"
#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"
#include "engine/scene/scene_node.h"
#include "engine_support/pooling/object_pool.h"

#include <algorithm>

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

void FlyingLootView::Init(float duration, const Curve& curveXZ, const Curve& curveY, const Vector3& aimPosition,
                          Ref<Transform> aim)
{
    _duration = duration;
    _curveXZ = &curveXZ;
    _curveY = &curveY;
    _aimPosition = aimPosition;
    _aim = std::move(aim);
    _startPosition = GetTransform().Position();
    _startTime = Clock::Now();
    Node().Parent()->GetTransform().SetLocalScale({1, 1, 1});
    SetEnabled(true);
}

void FlyingLootView::OnUpdate()
{
    auto& model = *Node().Parent();
    const auto age = static_cast<float>(Clock::Now() - _startTime);
    if (!(age <= _duration && _duration > 0))
        return Pooling::ObjectPool::ReturnOrDestroy(model);

    if (_aim)
        _aimPosition = _aim->Position();
    const float along = _curveXZ->Evaluate(age / _duration);
    const float up = _curveY->Evaluate(age / _duration);
    model.GetTransform().SetPosition(_startPosition + Vector3(along, up, along) * (_aimPosition - _startPosition));
}

void FlyingLootView::Describe(TypeBuilder<FlyingLootView>& type) { type.Define<SceneBehaviour>({}); }

}

namespace Mechanic::Battle::Impl::Client::System
{

using App::Client::Battle::Audio::AudioEffectStatic;
using App::Client::Battle::Views::FlyingLootView;
using Component::TagDataFromServer;
using Events::Payload::LootPickedUpEvent;
using Lib::Engine::Deref;
using Lib::Engine::Vector3;
using Lib::Engine::Mathematics::VectorExtension;

static constexpr Lib::Engine::Quaternion NotTurned{1, 0, 0, 0};

static const Shared::Configs::GeneralLootConfig& Rules()
{
    return Shared::Configs::GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig;
}

void StartFlyingLootSystem::OnCreate()
{
    _spawned = MakeQuery().All<TagDataFromServer, LootSpawnEvent>();
    _pickedUp = MakeQuery().All<TagDataFromServer, LootPickedUpEvent, Events::EventPosition>();
}

void StartFlyingLootSystem::OnUpdate()
{
    CreateDelayedLoot();
    ProcessLootPickUpEvents();
    ProcessDelayedLoot();
}

void StartFlyingLootSystem::CreateDelayedLoot()
{
    _spawned.ForEach([&](LootSpawnEvent& event) {
        const bool isNew = std::ranges::find(_delayedLootInit, event, &DelayedLoot::Event) == _delayedLootInit.end();
        if (isNew && _delayedLootInit.size() < MOST_WAITING)
            _delayedLootInit.push_back({event, Time().Elapsed + double(event.Delay())});
    });
}

void StartFlyingLootSystem::ProcessLootPickUpEvents()
{
    _pickedUp.ForEach([&](LootPickedUpEvent& event, Events::EventPosition& position) {
        Lib::Engine::Guard(this, [&] { StartPickUp(event, position.Position); });
    });
}

void StartFlyingLootSystem::StartPickUp(const LootPickedUpEvent& event, Vector2 position)
{
    const Entity taker = FindView(_identityMap, event.ActorIdentity);
    auto* config = event.LootConfigId.Resource();
    // a flight would tell where he hides
    if (!config || !EntityManager().Exists(taker) || EntityManager().Has<Component::TagHiddenByVisibilitySystem>(taker))
        return;

    auto* equipment = EntityManager().Find<EquipmentProxy>(taker);
    const auto hand = equipment && equipment->Mannequin ? equipment->Mannequin->LeftHandWeaponPoint : nullptr;
    if (!hand)
        return;

    if (auto* view = config->CreateSceneNodePickUp(VectorExtension::To3D(position), NotTurned))
        view->FindComponent<FlyingLootView>()->Init(Rules().PickUpFlyingLootDuration, Rules().PickUpFlyingLootCurveXZ,
                                                    Rules().PickUpFlyingLootCurveY, hand->Position(), hand);
}

void StartFlyingLootSystem::ProcessDelayedLoot()
{
    for (int i = 0; i < MAX_LOOT_CREATED_PER_FRAME; ++i)
    {
        const auto due =
            std::ranges::find_if(_delayedLootInit, [&](auto& loot) { return !(loot.StartTime > Time().Elapsed); });
        if (due == _delayedLootInit.end())
            return;

        // first out of the list: one that can't be shown must not hold back the others
        const auto event = due->Event;
        _delayedLootInit.erase(due);
        StartDrop(event);
    }
}

void StartFlyingLootSystem::StartDrop(const LootSpawnEvent& event)
{
    constexpr float startHeight = 2;
    const auto start = VectorExtension::To3D(event.StartPosition()) + Vector3(0, startHeight, 0);
    auto& view = Deref(event.LootConfigId().Resource()).CreateSceneNodeDrop(start, NotTurned);
    view.FindComponent<FlyingLootView>()->Init(Rules().DropFlyingLootDuration, Rules().DropFlyingLootCurveXZ,
                                               Rules().DropFlyingLootCurveY, VectorExtension::To3D(event.EndPosition()),
                                               nullptr);

    // off by itself, since what flies into a hand uses the same view
    if (auto sound = view.FindComponent<AudioEffectStatic>())
        sound->PlaySound();
}

}
