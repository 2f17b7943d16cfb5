#include "client/battle/hud/deployment/start_position_views.h"

#include "client/battle/hud/deployment/deploy_messages.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/meta/screen_names.h"
#include "core/bus/message_pub_sub.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/copying.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/layout/line_layout_group.h"
#include "engine_support/pooling/object_pool.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;
using Mechanic::Deploy::Model::StartPositionInfo;
using Statistics::Client::ScreenNames;

static DeploySeats ReservedSeatsAt(const DeploySettings& settings, std::int32_t point)
{
    DeploySeats seats(settings.Teammates->begin(), settings.Teammates->end());
    std::ranges::sort(seats, {},
                      [&](const DeploySeat& seat) { return std::pair(seat->Guid != settings.PlayerGuid, seat->Guid); });
    for (auto& seat : seats)
        if (seat->SelectedPoint != point)
            seat.reset();
    return seats;
}

void StartPositionView::Init(std::int32_t id, const DeploySettings& settings)
{
    _id = id;
    const auto& position = *settings.StartPositionIdToInfo->Find(id);
    Name.Init(position.Name);
    DeployedPlayersCount.Init(position.PlayersDeployed);

    const auto here = TeammatesAt(settings, id);
    HasDeployedTeammates.Init(std::ranges::any_of(here, [](const DeploySeat& seat) { return seat->IsDeployed; }));
    SelectedTeammates.Init(_reservePositionsForEachPlayer ? ReservedSeatsAt(settings, id) : here);
    SelectPointAction.Init({this, &StartPositionView::HandleClick});
    IsSelectedByAnyTeammate.Init(!here.empty());
}

void StartPositionView::HandleClick()
{
    IsSelectedByAnyTeammate.Init(true);
    Lib::Basis::MessagePubSub::Instance().Publish<StartPositionSelectMessage>({_id});
}

void StartPositionView::Describe(TypeBuilder<StartPositionView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(SelectPointAction),
        FIELD(IsSelectedByAnyTeammate),
        FIELD(HasDeployedTeammates),
        FIELD(DeployedPlayersCount),
        FIELD(Name),
        FIELD(SelectedTeammates),
        FIELD(_reservePositionsForEachPlayer),
    });
}

void StartPositionViews::Show(const DeploySettings& settings, const Maker& make)
{
    const auto& offer = *settings.StartPositionIdToInfo;
    for (const auto& [id, position] : offer)
    {
        auto& view = _views[id];
        if (!view)
            view = &make(position);
        view->Init(id, settings);
    }

    std::erase_if(_views, [&](const auto& kept) {
        if (offer.Find(kept.first))
            return false;
        Pooling::ObjectPool::ReturnOrDestroy(kept.second->Node());
        return true;
    });
}

void DeployMapView::OnCreated() { DangerArea->Node().SetActive(false); }

void DeployMapView::OnEnabled()
{
    if (auto* statistics = Statistics::Client::ClientStatisticsInitializer::FindFacade())
        statistics->ScreenOpen(ScreenNames::Battle::DEPLOY_MAP);
}

void DeployMapView::Init(const DeploySettings& settings)
{
    InitDeathZone(settings.DeathZoneCurrentRadius, {settings.DeathZonePositionX, settings.DeathZonePositionY});
    _startPositionViews.Show(settings, [&](const StartPositionInfo& position) -> StartPositionView& {
        return CreateView(settings.Teammates->size(), position.Coords);
    });
}

Vector2 DeployMapView::CalculateCoords(Vector2 worldPosition) const
{
    const auto mapSize = Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig.MapSize;
    return worldPosition / mapSize * RectOf(*this).Size();
}

void DeployMapView::InitDeathZone(float radius, Vector2 centre)
{
    DangerArea->Node().SetActive(true);
    if (radius > 0)
        DangerArea->SetSizeDelta(Vector2(CalculateCoords({2 * radius, 0}).x));
    DangerArea->SetAnchoredPosition(CalculateCoords(centre));
}

StartPositionView& DeployMapView::CreateView(std::size_t squadSize, Vector2 worldPosition)
{
    using Logging::DebugLogger;

    const auto most = _startPositionBlueprints.size();
    if (squadSize > most)
        DebugLogger::LogError(Whole().Class->FullName,
                              Format("Got {0} teammates, but can only display {1}", squadSize, most), &Node());
    if (squadSize == 0)
        DebugLogger::LogError(Whole().Class->FullName, Format("Got {0} teammates, which is invalid", 0), &Node());

    auto& view =
        Instantiate(*_startPositionBlueprints.at(std::max<std::size_t>(std::min(squadSize, most), 1) - 1), &Node());
    RectOf(view).SetAnchoredPosition(CalculateCoords(worldPosition));
    return view;
}

void DeployMapView::Describe(TypeBuilder<DeployMapView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_startPositionBlueprints), FIELD(DangerArea, .Required = true)});
}

void StartPositionsListView::Init(const DeploySettings& settings)
{
    _views.Show(settings, [&](const StartPositionInfo&) -> StartPositionView& {
        return Instantiate(*StartPositionBlueprint, &LayoutGroup->Node());
    });

    int rank = 0;
    for (const auto& [id, position] : *settings.StartPositionIdToInfo)
        _views.Of(id).Node().SetSiblingIndex(rank++);
}

void StartPositionsListView::Describe(TypeBuilder<StartPositionsListView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(LayoutGroup, .Required = true), FIELD(StartPositionBlueprint, .Required = true)});
}

}
