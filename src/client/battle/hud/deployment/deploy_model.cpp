#include "client/battle/hud/deployment/deploy_model.h"

#include "core/bus/reactive_property_extensions.h"
#include "core/logging/debug_logger.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace App::Client::Battle::Views
{

using Lib::Engine::Logging::DebugLogger;

static constexpr auto NoSettingsError = "Deploy settings is null";

bool DeployModel::HasSelectedPoint(const Record& settings)
{
    const auto* player = settings.GetCurrentPlayer();
    return player && player->SelectedPoint != NoPoint;
}

void DeployModel::ApplyState(const std::shared_ptr<State::BattleViewState>& state)
{
    // first: a record beside the initial false would begin the count
    IsDeploying.SetValue(state->CurrentStage == State::BattleViewState::Stage::Deployment);

    if (state->DeploySettings && state->DeploySettings != _received)
    {
        _received = state->DeploySettings;

        // views rely on both lists, which the wire may leave out
        auto settings = std::make_shared<Record>(*_received);
        if (!settings->StartPositionIdToInfo)
            settings->StartPositionIdToInfo.emplace();
        if (!settings->Teammates)
            settings->Teammates.emplace();
        Publish(std::move(settings));
    }
}

void DeployModel::Publish(std::shared_ptr<Record> settings) const
{
    for (auto& teammate : *settings->Teammates)
        if (teammate.Guid == settings->PlayerGuid && _cachedSelectedPoint != NoPoint)
            teammate.SelectedPoint = _cachedSelectedPoint;
    DeploySettings.SetAndNotify(std::move(settings));
}

void DeployModel::OnStart()
{
    using Lib::Basis::SubscribeWith;

    if (auto* facade = Facade())
        facade->GetDeploySettings();

    auto& bus = Lib::Basis::MessagePubSub::Instance();
    SubscribeWith<StartPositionSelectMessage>(bus, {this, &DeployModel::SelectStartPosition}, _unsubscriber);
    SubscribeWith<DeployMessage>(bus, {this, &DeployModel::Deploy}, _unsubscriber);
}

void DeployModel::SelectStartPosition(const StartPositionSelectMessage& message)
{
    if (!DeploySettings.Value())
        return DebugLogger::LogError(NoSettingsError);

    _cachedSelectedPoint = message.PositionId;
    Publish(DeploySettings.Value());
    if (auto* facade = Facade())
        facade->SelectStartPosition(message.PositionId);
}

void DeployModel::Deploy(const DeployMessage&)
{
    const auto settings = DeploySettings.Value();
    if (!settings)
        return DebugLogger::LogError(NoSettingsError);
    if (!HasSelectedPoint(*settings))
        return DebugLogger::LogError("Player can't deploy before selecting a point!");

    const auto* position = settings->StartPositionIdToInfo->Find(settings->GetCurrentPlayer()->SelectedPoint);
    if (auto* statistics = Statistics::Client::ClientStatisticsInitializer::FindFacade(); statistics && position)
        statistics->SpawnPointSelected(position->Name, position->Coords);

    _hasConfirmed = true;
    if (auto* facade = Facade())
        facade->ConfirmStartPosition();
}

}
