#include "client/battle/hud/controls/input_markers.h"

#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/scene/scene_node.h"
#include "ui/animated/animated_showing.h"

namespace App::Client::Battle::Views
{

template <class T>
static void DescribeMarker(TypeBuilder<T>& type, std::initializer_list<Lib::Engine::Field> fields = {})
{
    type.template Define<SceneBehaviour>(fields);
    type.template Needs<Lib::Engine::ECS::SceneNodeEntity>();
}

void TagAstralWorldInput::Describe(TypeBuilder<TagAstralWorldInput>& type) { DescribeMarker(type); }

SceneNode& TagRealWorldInput::GetTarget() const { return _overridedTarget ? *_overridedTarget : Node(); }

void TagRealWorldInput::Describe(TypeBuilder<TagRealWorldInput>& type)
{
    DescribeMarker(type, {FIELD(_overridedTarget)});
}

void TagSpectatorInput::Describe(TypeBuilder<TagSpectatorInput>& type) { DescribeMarker(type); }

void TagHiddenDuringSpectatorInput::Describe(TypeBuilder<TagHiddenDuringSpectatorInput>& type) { DescribeMarker(type); }

void CharacterControlView::HideAnimated()
{
    AnimationStarted = true;
    AnimatedElement->AnimateIsShown(false);
}

void CharacterControlView::Describe(TypeBuilder<CharacterControlView>& type)
{
    DescribeMarker(type, {FIELD(_keepShownIfTeammatesAlive), FIELD(AnimatedElement, .Required = true)});
}

}
