/*
 * Passes what a component shares with its node on to that node, and changes of its enabled state
 * to LifeCycle. Apart from Name, the calls that go through Node() need a component that already
 * stands on one.
 */
#include "engine/scene/component.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/component_class.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine
{

const std::string& Component::Name() const
{
    // default objects of a class stand on no node
    static const std::string none;
    return _node ? _node->Name() : none;
}

void Component::SetName(std::string name) { Node().SetName(std::move(name)); }

Transform& Component::GetTransform() const { return Node().GetTransform(); }

void Component::SetEnabled(bool isEnabled)
{
    if (_isEnabled == isEnabled)
        return;
    // Stored before LifeCycle is told, so that it finds the new state. Setting the same state
    // again never gets here and reports no switch.
    _isEnabled = isEnabled;
    LifeCycle::Switched(*this);
}

bool Component::IsAwaitingEnd() const { return _isAwaitingEnd || Node().IsAwaitingEnd(); }

void Component::FollowNode() { Node()._isFollowed = true; }

// A dynamic_cast to void gives the start of the most derived object, which is what _class
// describes. With several bases, `this` may point further inside.
WholeObject Component::Whole() const { return {const_cast<void*>(dynamic_cast<const void*>(this)), _class->Class}; }

void Component::Describe(TypeBuilder<Component>& type)
{
    type.Define<Object>({
        FIELD(_isEnabled, .Json = "enabled"),
        PROPERTY(IsOn),
    });
    type.Operations({OPERATION(SetEnabled)});
}

bool SceneBehaviour::CanRunFibers() const { return LifeCycle::CanRunFibers(*this); }

void SceneBehaviour::Describe(TypeBuilder<SceneBehaviour>& type) { type.Define<Component>({}); }

}
