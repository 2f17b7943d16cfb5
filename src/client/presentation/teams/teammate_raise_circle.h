#pragma once

#include "battle/foundation/battle_types.h"
#include "client/battle/world/client_system_groups.h"
#include "config/forward.h"
#include "engine/scene/scene_behaviour.h"
#include "engine_support/pooling/poolable_object.h"

#include <map>

namespace Lib::Engine
{
class Material;
class Renderer;
class Transform;
}

namespace Mechanic::Battle::Impl::Client::Component::Teams
{

// On the ground below a teammate who lies: shows from where he can be raised, and how far that is. Pooled.
class TeammateRaiseCircle final : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    void Show(const Shared::Configs::TeammateKnockDownConfig& knockDownConfig);

    // Somebody raises him since that time of the server.
    void Fill(float startTime);
    void StopFill();
    bool IsFilling() const { return _state == CircleState::ReceivingHelp; }

    // Fades, and then goes back to its pool by itself.
    void Hide();

    // the server's time at which he was last seen lying
    float LastUpdatedServerTime() const { return _serverTime; }
    void UpdateServerTime(float serverTime) { _serverTime = serverTime; }

    void TearDown() override;

    static void Describe(Lib::Engine::TypeBuilder<TeammateRaiseCircle>& type);

private:
    enum class CircleState
    {
        NeverShown,
        NeedsHelp,
        ReceivingHelp,
        Hiding,
    };

    void OnUpdate() override;
    void MoveColor(float amount);
    void SetFillFactor(float factor);
    void SetAlpha(float alpha);
    Lib::Engine::Material& Material() const;

    Lib::Engine::Ref<Lib::Engine::Transform> _scalerTransform;
    Lib::Engine::Ref<Lib::Engine::Renderer> _renderer;

    const Shared::Configs::TeammateKnockDownConfig* _knockDownConfig = nullptr;
    CircleState _state = CircleState::NeverShown;
    float _raiseStart = 0;
    float _serverTime = 0;
    float _colorLerpT = 0; // from idle to being raised
    float _alpha = 0;
    float _hidingAlpha = 0; // with which the fade began
};

}

namespace Mechanic::Battle::Impl::Client::System
{
class CreateIdentitySystem;
}

namespace Mechanic::Battle::Impl::Client::System::Teams
{

class UpdateTeammateSystem;

// Lays the circles under the members of the player's team who lie, himself included.
class TeammateKnockdownRaiseCounterViewSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<UpdateTeammateSystem>();
    }

    TeammateKnockdownRaiseCounterViewSystem(const CreateIdentitySystem& views, const UpdateTeammateSystem& teammates)
        : _views(views),
          _teammates(teammates)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    using TeammateRaiseCircle = Component::Teams::TeammateRaiseCircle;

    void ShowCircle(Entity player, std::uint32_t identity, float serverTime);

    const CreateIdentitySystem& _views;
    const UpdateTeammateSystem& _teammates;
    ECS::Query _query;
    std::map<std::uint32_t, Lib::Engine::Ref<TeammateRaiseCircle>> _raiseCircles; // by identity
};

}
