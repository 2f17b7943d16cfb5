#include "client/presentation/equipment/performer.h"

#include "engine/animation/animator.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

#include <utility>

using namespace Lib::Engine;

namespace App::Client::Battle::Views::Equipment::Attachment
{

void Performer::OnUpdate()
{
    auto& animator = *Node().FindComponent<Animator>();
    animator.SetFloat(AnimatorHash("VelocityZ"), Speed);
    animator.SetInteger(AnimatorHash("Action"), Strikes ? 200 + Ability : WindsUp ? 100 + Ability : 0);
    animator.SetBool(AnimatorHash("IsDead"), IsDead);
    if (!std::exchange(_wasHit, IsHit) && IsHit)
        animator.SetTrigger(AnimatorHash("Hit"));
}

void Performer::Describe(TypeBuilder<Performer>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(Ability),
        FIELD(Speed),
        FIELD(WindsUp),
        FIELD(Strikes),
        FIELD(IsHit),
        FIELD(IsDead),
    });
    type.Needs<Animator>();
}

}
