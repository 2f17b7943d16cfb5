#include "client/battle/facade/battle_scope.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/world/world_extensions.h"
#include "client/battle/facade/battle_facade.h"
#include "client/battle/facade/player_notification_handler.h"
#include "client/battle/identities/clean_up_systems.h"
#include "client/battle/identities/destroy_identities_system.h"
#include "client/battle/intake/deserialization_system.h"
#include "client/battle/world/camera_proxy.h"
#include "client/battle/world/client_world.h"
#include "engine/loop/task.h"
#include "engine/scene/scenes.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "ui/modals/message_views.h"

namespace App::Client::Battle
{

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Client::System;
using Mechanic::Battle::PlayerBattleState;
using Mechanic::Battle::Impl::Client::CameraProxy;
using Mechanic::Battle::Impl::Client::Component::TagClientSidePredicted;
using Mechanic::Battle::Model::BattlePlayerFinishData;
using UI::ModalWindows::SimpleModalView;
using Stage = State::BattleViewState::Stage;

// A system of the world may still be running when it is stopped.
static Task<> EndInNextFrame(std::unique_ptr<ECS::World> world, bool keepsCamera)
{
    co_await NextFrame();
    if (!world->IsCreated())
        co_return;

    Ref<CameraProxy> camera = world->EntityManager().FindSingleton<CameraProxy>();
    world->Dispose();
    if (camera && !keepsCamera)
        Destroy(camera->Node());
}

BattleScope::BattleScope(BattleFacade& facade) : _facade(facade), _world(CreateClientWorld(facade))
{
    Running<CreateIdentitySystem>()->OnMainPlayerCreated.Add({this, &BattleScope::CheckPlayerDeployed});
    Running<DeserializationSystem>()->OnSnapshotApplied.Add({this, &BattleScope::OnSnapshotApplied});
    Running<DeserializationSystem>()->OnStalled.Add({this, &BattleScope::OnIntakeStalled});
}

BattleScope::~BattleScope() { Dispose(); }

bool BattleScope::IsDisposed() const { return !_world || !_world->IsCreated(); }

template <class TSystem>
TSystem* BattleScope::Running() const
{
    return IsDisposed() ? nullptr : _world->FindSystem<TSystem>();
}

bool BattleScope::WorldReadyToPlay() const
{
    return IsDisposed() || _world->EntityManager().HasSingleton<TagClientSidePredicted>();
}

void BattleScope::CheckPlayerDeployed()
{
    if (_lastBattleState != PlayerBattleState::Active || IsDisposed())
        return;
    State().CurrentStage = Stage::Battle;
    FireState();
}

void BattleScope::ShowMatchRewards() { _facade.TransitionToMeta(false); }

void BattleScope::HandleSnapshot(Payload payload, std::int32_t frame)
{
    if (auto* intake = Running<DeserializationSystem>())
        intake->AddSnapshot(std::move(payload), frame);
}

void BattleScope::HandleNewSchemas(Payload payload)
{
    if (auto* intake = Running<DeserializationSystem>())
        intake->ProcessNewSchemas(payload);
}

void BattleScope::HandleImportantEvents(Payload payload)
{
    if (auto* intake = Running<DeserializationSystem>())
        intake->AddImportantEventsPacket(std::move(payload));
}

void BattleScope::HandleReliableEvents(Payload payload, std::int32_t frame)
{
    if (auto* intake = Running<DeserializationSystem>())
        intake->AddReliableEventsPacket(std::move(payload), frame);
}

void BattleScope::OnIntakeStalled() { _facade.Reconnect(); }

void BattleScope::HandleBattleState(PlayerBattleState state)
{
    _lastBattleState = state;
    if (state != PlayerBattleState::None)
        return CheckPlayerDeployed();

    if (State().CurrentStage != Stage::Battle)
        return _facade.Abandon();

    // A server that was stopped or started anew doesn't know him any more. In the middle of a fight that takes a word.
    _facade.DisposeConnection();
    auto message = std::make_shared<SimpleModalView::ServerNotFoundSetting>();
    message->TextKey = "message.popup.battle_ended.text";
    SimpleModalView::Tell(std::move(message), {&_facade, &BattleFacade::Abandon}).Forget();
}

void BattleScope::HandleDeploySettings(const Mechanic::Deploy::Model::DeploySettings& settings)
{
    State().DeploySettings = std::make_shared<Mechanic::Deploy::Model::DeploySettings>(settings);
    FireState();
}

void BattleScope::HandleBattleSettings(const Mechanic::Battle::Model::BattleSettings& settings)
{
    State().BattleSettings = settings;
    FireState();
}

void BattleScope::HandlePlayerInfoMapping(const Map<Mechanic::Battle::Impl::Shared::Component::Identity,
                                                    Mechanic::Battle::Impl::Server::BattlePlayerInfo>& players)
{
    if (auto* views = Running<CreateIdentitySystem>())
        for (auto& [identity, player] : players)
            views->PlayerInfoMapping[identity.Value] = player;
}

void BattleScope::HandleBattleResult(const BattlePlayerFinishData& result)
{
    if (auto* statistics = Statistics::Client::ClientStatisticsInitializer::FindFacade())
        statistics->LocalStatistics.SetLastBattleResultPlace(result.Place);

    const bool isTutorial = result.Outcome == BattlePlayerFinishData::MatchResult::Tutorial;
    State().BattleFinishData = std::make_shared<BattlePlayerFinishData>(result);
    State().CurrentStage = isTutorial ? Stage::Tutorial : Stage::Results;
    FireState();

    _facade.DisposeConnection();
    Dispose();
}

void BattleScope::OnReconnect()
{
    if (IsDisposed())
        return;
    Running<DestroyIdentitiesSystem>()->OnReconnect();
    Running<DestroyAfterFadeOutSystem>()->OnReconnect();
}

void BattleScope::HandleNotification(const Api::Protocol::Message::Events::INotificationEvent& event)
{
    if (auto* views = Running<CreateIdentitySystem>())
        PlayerNotificationHandler(_world->EntityManager(), views->PlayerInfoMapping).HandleNotification(event);
}

void BattleScope::Dispose()
{
    if (IsDisposed())
        return;
    RemoveWorldFromPlayerLoop(*_world);

    // The result has a camera of its own. After the lesson comes none, and the loading screen would fade in over black.
    EndInNextFrame(std::move(_world), State().CurrentStage == Stage::Tutorial).Forget();
}

}
