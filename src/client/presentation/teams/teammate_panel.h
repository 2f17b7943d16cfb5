/*
 * Declares the squad panel, its rows and the system that fills them. The system looks a row up by
 * identity, has the panel create it when there is none, and then sets status and health through
 * the row's accessors. The panel owns the mapping from identities to rows; the system keeps no row
 * itself and reads names and team state from two other systems.
 */
#pragma once

#include "client/battle/hud/hud_names.h"
#include "client/battle/world/client_system_groups.h"

#include <unordered_map>

namespace App::Client::Battle::Views
{
class HealthBarView;
class TeammateStatusIcon;
}

namespace Mechanic::Battle::Impl::Client::System
{
class CreateIdentitySystem;
}

namespace Mechanic::Battle::Impl::Client::Component::Teams
{

// A member of the squad on the HUD.
class TeammateView final : public App::Client::Battle::Views::SceneBehaviour
{
public:
    // Sets what stays the same for the row's player; status and health go through the accessors
    // below.
    void Initialize(std::string_view playerName, Lib::Engine::Ref<Lib::Engine::Sprite> classIcon,
                    const Lib::Engine::Color& color);

    App::Client::Battle::Views::HealthBarView& HealthBar() const;
    App::Client::Battle::Views::TeammateStatusIcon& StatusIcon() const;

    static void Describe(Lib::Engine::TypeBuilder<TeammateView>& type);

private:
    Lib::Engine::Ref<Lib::Engine::TextLabel> _name;
    Lib::Engine::Ref<Lib::Engine::Image> _classIcon;
    // May be empty: unlike the other fields it isn't marked as required in Describe.
    std::vector<Lib::Engine::Ref<Lib::Engine::Image>> _colorMarkers;
    Lib::Engine::Ref<App::Client::Battle::Views::HealthBarView> _healthBar;
    Lib::Engine::Ref<App::Client::Battle::Views::TeammateStatusIcon> _statusIcon;
};

// The squad, the player himself included. Who has died keeps his row.
class TeammatePanel final : public App::Client::Battle::Views::SceneBehaviour
{
public:
    // none for who has no row yet
    TeammateView* TryGetView(std::uint32_t identity) const;
    TeammateView& CreateTeammateView(std::uint32_t identity, std::string_view playerName,
                                     Lib::Engine::Ref<Lib::Engine::Sprite> playerClassIcon,
                                     const Lib::Engine::Color& playerColor);

    static void Describe(Lib::Engine::TypeBuilder<TeammatePanel>& type);

private:
    Lib::Engine::Ref<TeammateView> TeammateViewBlueprint;
    Lib::Engine::Ref<Lib::Engine::SceneNode> Root;

    // Filled by CreateTeammateView; no method erases from it, so it grows with the number of
    // teammates seen.
    std::unordered_map<std::uint32_t, Lib::Engine::Ref<TeammateView>> _identityToTeammateView;
};

}

namespace Mechanic::Battle::Impl::Client::System::Teams
{

class UpdateTeammateSystem;

// Fills the squad's rows. Only matches of squads have it.
class TeammatePanelSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        // Statuses are then those of this frame, and a teammate who became known in it can get his
        // row at once.
        runs.In<ECS::PresentationSystemGroup>().After<UpdateTeammateSystem>();
    }

    TeammatePanelSystem(const CreateIdentitySystem& views, const UpdateTeammateSystem& teammates)
        : _views(views),
          _updateTeammateSystem(teammates)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // Both systems are held by reference, so they have to outlive this one.
    const CreateIdentitySystem& _views;
    const UpdateTeammateSystem& _updateTeammateSystem;
    ECS::Query _playersQuery;
};

}
