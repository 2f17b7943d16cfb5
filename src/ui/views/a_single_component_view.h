#pragma once

#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine::UI::View
{

// The base of binders that drive one component of their own node. It is looked for at first need, so a binder also
// works on a node that has never been active.
//
// A subclass's description names SceneBehaviour as the base.
template <class T>
class ASingleComponentView : public SceneBehaviour
{
protected:
    T& GetComponent()
    {
        if (!_component)
            _component = Node().template FindComponent<T>();
        return *_component;
    }

private:
    Ref<T> _component;
};

}
