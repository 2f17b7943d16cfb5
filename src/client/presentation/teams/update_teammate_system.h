#pragma once

#include "client/battle/identities/create_identity_system.h"
#include "config/forward.h"
#include "core/struct/fixed_ushort_set4.h"
#include "engine/base/ordered_map.h"

namespace Mechanic::Battle::Impl::Client::System::Teams
{

// What the server last told of a member of the player's team.
struct TeammateInfo
{
    enum class TeammateStatus : std::int32_t
    {
        Alive = 0,
        KnockedDown = 10,
        Dead = 20,
    };

    const Shared::Configs::PlayerClassConfig* PlayerClass = nullptr;
    App::Settings::Resource::TeammateColor Color{};
    std::int32_t HumanPlayerId = 0;
    Lib::Struct::FixedUshortSet4 VisibleBuildingsIds{};
    Lib::Engine::Ref<Lib::Engine::Transform> Transform{}; // of his view, while he has one
    TeammateStatus Status = TeammateStatus::Alive;
    bool AttackedByPlayerOrBossRecently = false;
    bool InsideBushes = false;

    // on the ground; (0, 0) without a view
    Vector2 GetCurrentPosition() const;
};

// Keeps the player's team, himself included, for the systems that show it. They declare that they run after it.
class UpdateTeammateSystem final : public ECS::System
{
public:
    using Teammates = Lib::Engine::Map<std::uint32_t, TeammateInfo>;

    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::PresentationSystemGroup>(); }

    explicit UpdateTeammateSystem(const CreateIdentitySystem& views) : _views(views) {}

    // in the order in which they became known; nobody leaves
    const Teammates& IdentityToTeammate() const { return _identityToTeammateInfo; }

    // none for a stranger
    const TeammateInfo* TryGetTeammateInfo(std::uint32_t identity) const
    {
        return _identityToTeammateInfo.Find(identity);
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void UpdateTeammate(Entity data, std::uint32_t identity);
    void FindTransforms();

    const CreateIdentitySystem& _views;
    Teammates _identityToTeammateInfo;
    ECS::Query _mainPlayer;
    ECS::Query _players;
};

}
