#pragma once

#include "engine/scene/scene_behaviour.h"

// How rewards and figures come: from 60 % of their size, one after another.

namespace Lib::Engine
{
class Transform;
}

namespace Lib::Engine::UI::AnimatedElements
{

inline constexpr double SecondsBetweenPops = 0.08;

// It has no size until then.
void PopUp(Transform& reward, double delay);

// Whenever its node comes on, the children pop up in turn. Behind a loading screen they wait.
class PopsInTurn final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<PopsInTurn>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    Fiber PopUpAll();

    FiberHandle _popping;
};

}
