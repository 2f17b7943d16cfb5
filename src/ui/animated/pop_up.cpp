#include "ui/animated/pop_up.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/waits.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/transform.h"
#include "engine/tween/sequence.h"
#include "ui/modals/loading_screen_view.h"

namespace Lib::Engine::UI::AnimatedElements
{

static void SetSize(SceneNode& node, float size)
{
    KillTweens(node.GetTransform());
    node.GetTransform().SetLocalScale(Vector3(size));
}

void PopUp(Transform& reward, double delay)
{
    SetSize(reward.Node(), 0);
    MakeSequence()
        .SetTarget(&reward)
        .AppendInterval(delay)
        .AppendCallback([ref = Ref<Transform>(&reward)] { ref->SetLocalScale(Vector3(0.6f)); })
        .Append(TweenTo(reward, &Transform::LocalScale, &Transform::SetLocalScale, Vector3(1.06f), 0.2))
        .Append(TweenTo(reward, &Transform::LocalScale, &Transform::SetLocalScale, Vector3(1), 0.1));
}

void PopsInTurn::OnEnabled()
{
    for (auto& child : Node().Children())
        SetSize(*child, 0);
    _popping = StartFiber(*this, PopUpAll());
}

void PopsInTurn::OnDisabled()
{
    _popping.Stop();
    for (auto& child : Node().Children())
        SetSize(*child, 1);
}

Fiber PopsInTurn::PopUpAll()
{
    while (ModalWindows::LoadingScreenView::IsShown())
        co_await NextFrame();
    for (double delay = SecondsBetweenPops; auto& child : Node().Children())
        PopUp(child->GetTransform(), std::exchange(delay, delay + SecondsBetweenPops));
}

void PopsInTurn::Describe(TypeBuilder<PopsInTurn>& type) { type.Define<SceneBehaviour>({}); }

}
