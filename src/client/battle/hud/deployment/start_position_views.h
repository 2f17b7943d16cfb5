#pragma once

#include "client/battle/hud/deployment/teammate_views.h"

#include <functional>
#include <map>

namespace Lib::Engine
{
class VerticalLayoutGroup;
}

namespace App::Client::Battle::Views
{

// A marker on the map, or a row of the list.
class StartPositionView final : public SceneBehaviour
{
public:
    void Init(std::int32_t id, const DeploySettings& settings);

    static void Describe(TypeBuilder<StartPositionView>& type);

private:
    void HandleClick();

    InitializableRef<Lib::Engine::Delegate<void()>> SelectPointAction;
    InitializableRef<bool> IsSelectedByAnyTeammate;
    InitializableRef<bool> HasDeployedTeammates;
    InitializableRef<int> DeployedPlayersCount;
    InitializableRef<std::string> Name;
    InitializableRef<DeploySeats> SelectedTeammates;
    bool _reservePositionsForEachPlayer = false; // everybody has a seat of his own, the player the first

    std::int32_t _id = 0;
};

// One view for each position on offer. It stays as long as its position does, so that a tap outlasts a refresh.
class StartPositionViews
{
public:
    using Maker = std::function<StartPositionView&(const Mechanic::Deploy::Model::StartPositionInfo&)>;

    void Show(const DeploySettings& settings, const Maker& make);
    StartPositionView& Of(std::int32_t id) const { return *_views.at(id); }

private:
    std::map<std::int32_t, Ref<StartPositionView>> _views;
};

// The whole world, with the zone and the start positions. Their anchors say where the world's origin lies.
class DeployMapView final : public SceneBehaviour, public IInitializable<DeploySettings>
{
public:
    void Init(const DeploySettings& settings) override;

    static void Describe(TypeBuilder<DeployMapView>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;

    Vector2 CalculateCoords(Vector2 worldPosition) const;
    void InitDeathZone(float radius, Vector2 centre);
    StartPositionView& CreateView(std::size_t squadSize, Vector2 worldPosition);

    std::vector<Ref<StartPositionView>> _startPositionBlueprints; // for squads of 1, 2, ...
    Ref<RectTransform> DangerArea;

    StartPositionViews _startPositionViews;
};

class StartPositionsListView final : public SceneBehaviour, public IInitializable<DeploySettings>
{
public:
    void Init(const DeploySettings& settings) override;

    static void Describe(TypeBuilder<StartPositionsListView>& type);

private:
    Ref<Lib::Engine::VerticalLayoutGroup> LayoutGroup;
    Ref<StartPositionView> StartPositionBlueprint;

    StartPositionViews _views;
};

}
