#pragma once

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/identity/team_id.h"
#include "client/battle/world/camera_proxy.h"
#include "engine/render/virtual_camera.h"
#include "engine/scene/copying.h"
#include "tests/client/battle/world/scripted_battle.h"

namespace Mechanic::Battle::Impl::Client
{

// A scripted battle with the canvases that lie over it, seen by a camera from above.
class OverlayTest : public ScriptedBattle
{
protected:
    static constexpr int MyTeam = 1;

    OverlayTest()
    {
        auto& view = *Camera->FindComponent<Lib::Engine::VirtualCamera>();
        view.Offset = {0, 23.5f, -19.9f};
        Camera->GetTransform().SetRotation(Lib::Engine::FromAxis(52, {1, 0, 0}));
        for (auto* canvas : {"Panels", "Texts", "LootIcons", "Arrows"})
            Canvases.emplace_back(&Lib::Engine::Instantiate(Load("Battle/Overlay/" + std::string(canvas))));
    }

    ~OverlayTest() override
    {
        for (auto& canvas : Canvases)
            Lib::Engine::Destroy(*canvas);
    }

    static SceneNode& Load(const std::string& address)
    {
        return *Lib::Engine::Catalogue::Load<SceneNode>(address).WaitForCompletion();
    }

    // A living fighter in the real world, whom everybody sees. His number among the humans is his identity.
    Entity Alive(std::uint32_t identity, int team, Vector2 position = {})
    {
        using namespace Shared::Component::Stats;
        const Entity fighter = Fighter(identity, position);
        With(fighter, VisibilityRadius{}, CanSeeInsideBuildings{}, HumanPlayerId{std::int32_t(identity)});
        return Revive(fighter, team);
    }

    Entity LivingActor(std::uint32_t identity, std::string_view name, Vector2 position = {})
    {
        return Revive(Actor(identity, name, position), -1);
    }

    Entity Revive(Entity entity, int team)
    {
        using namespace Shared::Component::Stats;
        HealthMax maximum{};
        maximum.Value = 1000;
        With(entity, TagAlive{}, InRealWorld{}, Health{1000}, maximum, Shared::Component::Teams::TeamId{team});
        Show(entity, true);
        return entity;
    }

    // whether the player's team sees it
    void Show(Entity entity, bool isSeen)
    {
        Shared::Component::Stats::SeenByHumanPlayers seen{};
        seen.IsSeenBy.Set(Me, isSeen);
        With(entity, seen);
    }

    template <class... Components>
    void Without(Entity entity)
    {
        (Server->Entities.Remove<Components>(entity), ...);
    }

    std::vector<Lib::Engine::Ref<SceneNode>> Canvases;
};

}
