#pragma once

#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_node.h"

#include <concepts>
#include <optional>

namespace Lib::Engine::UI::Elements
{

class IBlockingPanelHandler
{
public:
    virtual void OnBlockingPanelHide() = 0;

protected:
    ~IBlockingPanelHandler() = default;
};

// Covers the screen and lifts one node in front of itself, which stays in its place. Kit/BlockingPanel is one.
class BlockingPanel final : public SceneBehaviour
{
public:
    // If not, the next showing blocks unseen.
    bool Darkened = true;

    // Without a node it only blocks.
    void ShowOnly(Ref<SceneNode> frontObject, bool ignoreOverrideSorting = false);

    // Lifts the handler's node, and tells the handler when the panel hides.
    template <std::derived_from<IBlockingPanelHandler> T>
    void ShowOnly(T& handler)
    {
        ShowOnly(&handler.Node(), false);
        _handler = &handler;
    }

    void Hide();

    // Puts the node back; the panel stays.
    void RemoveObject();

    static void Describe(TypeBuilder<BlockingPanel>& type);

private:
    // of a canvas that the lifted node had before
    struct Sorting
    {
        int Order;
        bool Overrides;
    };

    int SortingOrder() const;
    void Lift(SceneNode& node, bool ignoreOverrideSorting);

    Ref<IBlockingPanelHandler> _handler;
    Ref<SceneNode> _frontObject;
    Ref<Component> _addedRaycaster;
    std::optional<Sorting> _ownSorting;
    std::optional<float> _transparency; // the image's authored alpha
};

}
