#pragma once

#include "battle/foundation/components/death_zone_components.h"
#include "client/battle/facade/feed_messages.h"
#include "engine/device/screen.h"
#include "engine/scene/node_paths.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/text_label.h"
#include "tests/client/presentation/overlay/overlay_test.h"

namespace Mechanic::Battle::Impl::Client
{

using Shared::Component::DeathZone::DeathZone;

// A scripted battle of teams, with whatever part of the HUD a test looks at.
class SquadBattle : public OverlayTest
{
protected:
    static constexpr std::uint32_t Mate = 3;

    SquadBattle() { Lib::Engine::Screen::Width = 1920, Lib::Engine::Screen::Height = 1080; }
    ~SquadBattle() override { EndHud(); }

    // Anew, with these blueprints on a canvas.
    void BeginWith(std::initializer_list<const char*> blueprints)
    {
        EndHud();
        Begin();
        Name(Mate, "Mate");
        Hud = &Lib::Engine::MakeNode("Screen").AddComponent<Lib::Engine::Canvas>()->Node();
        for (auto* address : blueprints)
            Lib::Engine::Instantiate(Load(address), Hud.Get());
    }

    Entity Member(std::uint32_t identity, int team, Vector2 position, bool isSeen = true)
    {
        const Entity fighter = Alive(identity, team, position);
        Show(fighter, isSeen);
        return fighter;
    }

    Entity Zone(Vector2 centre, float radius, Vector2 nextCentre, float nextRadius, float timeLeft = 60,
                bool isChanging = false)
    {
        DeathZone zone{};
        zone.CurrentPosition = centre, zone.CurrentRadius = radius;
        zone.NextPosition = nextCentre, zone.NextRadius = nextRadius;
        zone.CurrentTimerTimeLeft = timeLeft, zone.IsChanging = isChanging;
        return Make(zone);
    }

    SceneNode& Find(std::string_view path) const
    {
        const auto found = Lib::Engine::FindNodes(*Hud, path);
        if (found.size() != 1)
            throw Lib::Engine::ArgumentError(std::string(path));
        return *found.front();
    }

    Lib::Engine::RectTransform& RectAt(std::string_view path) const { return *FindRect(Find(path)); }

    // of the label there; empty while it is off
    std::string TextAt(std::string_view path) const
    {
        auto& node = Find(path);
        return node.IsActiveInHierarchy() ? std::string(node.FindComponent<Lib::Engine::TextLabel>()->Caption()) : "";
    }

    Lib::Engine::Ref<SceneNode> Hud;

private:
    void EndHud()
    {
        if (Hud)
            Lib::Engine::Destroy(*Hud);
    }
};

}
