#pragma once

#include "client/battle/hud/widgets/on_screen_arrow.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/battle/identities/pooled_views.h"
#include "client/battle/world/client_system_groups.h"
#include "engine/base/rect.h"

#include <vector>

namespace Mechanic::Battle::Impl::Client::Component
{
class ArrowContainerProxy;
}

namespace Mechanic::Battle::Impl::Shared::Component::DeathZone
{
struct DeathZone;
}

namespace Mechanic::Battle::Impl::Client::System::Teams
{
class UpdateTeammateSystem;
}

namespace Mechanic::Battle::Impl::Client::System
{

// Points from the rim of the screen to fighters out of sight, to the monster that the player has captured, and to the
// next safe circle. All is seen from the fighter whom the camera follows.
//
// It works when a snapshot has come. In between the arrows stay as they were.
class ScreenArrowSystem final : public ECS::System
{
public:
    using OnScreenArrow = App::Client::Battle::Views::OnScreenArrow;
    using Arrows = PooledViews<OnScreenArrow>;

    // the share of its hold radius at which a captive's arrow begins to warn
    static constexpr float HOLD_RADIUS_BLINK_MULT = 0.75f;

    Arrows IdToArrowMap;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup, Teams::UpdateTeammateSystem>();
    }

    ScreenArrowSystem(const IdentityMap& identities, const Teams::UpdateTeammateSystem& teammates)
        : _identityMap(identities),
          _updateTeammateSystem(teammates)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void ClearArrowsIfSpectatedIdentityWasSwitched(std::uint32_t spectatedIdentity);
    void UpdateTarget(Entity target, std::uint32_t identity);
    // 0 in the picture, 1 from its edge on
    float ShareOutOfPicture(Vector2 place);
    OnScreenArrow& CreateArrow(std::uint32_t identity, bool isCapturedByPlayer);
    void ShowSafeZoneArrow(const Shared::Component::DeathZone::DeathZone& zone);
    void PartTeammateArrows();

    const IdentityMap& _identityMap;
    const Teams::UpdateTeammateSystem& _updateTeammateSystem;
    ECS::Query _arrowTargetsQuery;
    std::uint32_t _previouslySpectatedIdentity = 0;
    std::uint32_t _ownIdentity = 0; // of the latest snapshot that told of him

    // of this update
    Component::ArrowContainerProxy* _container = nullptr;
    Lib::Engine::Rect _canvasRect;
    Vector2 _spectatedPosition{};
    std::vector<Vector2> _places; // of the arrows that mustn't be covered
};

}
