/*
 * Reports animation content whose references lead nowhere. Controllers are tested on their own for
 * places outside their lists. Animators and directors are then tested against the nodes that they
 * stand on, because the same clip may fit one node tree and not another.
 */
#include "engine/animation/animation_checks.h"

#include "engine/animation/animator.h"
#include "engine/animation/clip_channels.h"
#include "engine/animation/director.h"
#include "engine/assets/content_checks.h"

namespace Lib::Engine
{

static void CheckTargets(ContentInspection& content, Component& player, std::string_view member,
                         const AnimatorController& controller)
{
    auto require = [&](bool isFound, const std::string& target) {
        if (!isFound)
            content.Report(player, member, "clips and masks for what its node has", '"' + target + '"');
    };
    // A member track names a path to a member, any other kind a bone, so each needs its own
    // search.
    for (auto& [target, kind] : controller.Channels().All())
        require(kind == TrackKind::Member ? DrivenMember::Find(player.Node(), target).has_value()
                                          : FindBone(player.Node(), target) != nullptr,
                target);
    for (auto& layer : controller.Layers)
        for (auto* names : {&layer.Branches, &layer.Nodes})
            for (auto& name : *names)
                require(FindBone(player.Node(), name) != nullptr, name);
}

void CheckAnimations(ContentInspection& content)
{
    content.ForEach<AnimatorController>([&](AnimatorController& controller) {
        if (!controller.IsSound())
            content.Report(controller, "", "places that lie inside its lists", "others");
    });
    content.ForEach<Animator>([&](Animator& animator) {
        if (animator.Controller())
            CheckTargets(content, animator, "Controller", *animator.Controller());
    });
    content.ForEach<Director>([&](Director& director) {
        // The temporary controller lives until the call returns, which is as long as CheckTargets
        // refers to it.
        CheckTargets(content, director, "Clip", *AnimatorController::Playing(director.Clip));
    });
}

}
