#pragma once

#include "engine/loop/guard.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine
{

// A node that gets events. Once it has gone off or is to be destroyed it is none, also when it comes back.
class PointerTarget
{
public:
    PointerTarget() = default;
    PointerTarget(SceneNode* node) : _node(node), _timesOff(node ? node->TimesOff() : 0) {}

    SceneNode* Node() const
    {
        auto* node = _node.Get();
        bool isThere = node && node->IsActiveInHierarchy() && node->TimesOff() == _timesOff && !node->IsAwaitingEnd();
        return isThere ? node : nullptr;
    }

    // this node or the nearest one above it that has such a handler, and that one on
    template <class Handler>
    SceneNode* Nearest() const
    {
        for (auto* node = Node(); node; node = node->Parent().Get())
            for (auto& component : node->Components())
                if (component->IsOn() && PartOf<Handler>(*component))
                    return node;
        return nullptr;
    }

    // To every such handler that is on. Each of them may fail, and may change or destroy the node.
    template <class Handler, class... Parameters, class... Arguments>
    void Send(this PointerTarget self, void (Handler::*call)(Parameters...), Arguments&&... arguments)
    {
        for (std::size_t i = 0; self.Node() && i < self.Node()->Components().size(); ++i)
        {
            Ref<Component> component = self.Node()->Components()[i].get();
            auto* handler = component->IsOn() ? PartOf<Handler>(*component) : nullptr;
            if (!handler)
                continue;
            try
            {
                (handler->*call)(arguments...);
            }
            catch (...)
            {
                LogEscapedError(std::current_exception(), component.Get());
            }
        }
    }

private:
    Ref<SceneNode> _node;
    std::uint32_t _timesOff = 0;
};

}
