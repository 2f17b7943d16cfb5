#pragma once

#include "engine/animation/animator_controller.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{

class Animator;

}

namespace Mechanic::Battle::Impl::Client
{

// How systems talk to an actor's animator. Parameters that its present controller lacks are ignored, so that a chest
// can be told the same as a fighter. The setters answer whether they changed anything.
class ActorAnimationProxy final : public Lib::Engine::SceneBehaviour
{
public:
    static constexpr int APPEAR_HASH = Lib::Engine::AnimatorHash("IsAppears");
    static constexpr int VELOCITY_X_HASH = Lib::Engine::AnimatorHash("VelocityX");
    static constexpr int VELOCITY_Z_HASH = Lib::Engine::AnimatorHash("VelocityZ");
    static constexpr int IS_DEAD_HASH = Lib::Engine::AnimatorHash("IsDead");
    static constexpr int WINNER_HASH = Lib::Engine::AnimatorHash("Winner");
    static constexpr int HIT_HASH = Lib::Engine::AnimatorHash("Hit");
    static constexpr int ACTION_HASH = Lib::Engine::AnimatorHash("Action");
    static constexpr int WEAPON_HASH = Lib::Engine::AnimatorHash("Weapon");
    static constexpr int CAPTURE_PROGRESS_HASH = Lib::Engine::AnimatorHash("CaptureProgress");

    // left empty, the first one on its node or below
    Lib::Engine::Ref<Lib::Engine::Animator> Animator;

    bool TrySetInteger(int id, int value);
    bool TrySetFloat(int id, float value); // less than 0.0001 is no change
    bool TrySetBool(int id, bool value);
    void TrySetTrigger(int id);

    // 0 is ignored: only ResetAction ends an action.
    void SetAction(int actionId);
    void ResetAction() { TrySetInteger(ACTION_HASH, 0); }

    static void Describe(Lib::Engine::TypeBuilder<ActorAnimationProxy>& type);

private:
    struct Parameter
    {
        int NameHash;
        Lib::Engine::AnimatorParameterKind Kind;
    };

    void OnCreated() override;
    const Parameter* FindParameter(int id);
    bool Declares(int id, Lib::Engine::AnimatorParameterKind kind);

    std::vector<Parameter> _animatorParameterHashes;
    Lib::Engine::Ref<Lib::Engine::AnimatorController> _controller; // that they were read from
};

}
