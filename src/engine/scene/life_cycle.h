#pragma once

#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_node.h"

#include <span>
#include <vector>

namespace Lib::Engine
{

// Calls the callbacks of behaviours when nodes go on, off and away. Nodes and scenes report each change here.
//
// Callbacks may do anything, also to the nodes that are being worked on. Therefore each phase gathers its
// behaviours first and looks at each again before its call, and the memory of destroyed ones stays valid
// until the frame's "pending destructions" step.
class LifeCycle
{
public:
    // A node's flag, parent or scene changed.
    static void Settle(SceneNode& node);

    // A scene was opened: one batch for all its roots.
    static void Open(SceneInstance& scene);

    // New components of one node.
    static void Added(std::span<Component* const> components);

    // A component's own flag changed.
    static void Switched(Component& component);

    // Last callbacks, then all references read as none. The owner takes the nodes out of its list.
    static void End(std::span<SceneNode* const> roots);
    static void End(Component& component);

    // While the node is active in an open scene, whatever the behaviour's own flag.
    static bool CanRunFibers(const SceneBehaviour& behaviour);

private:
    enum class Phase
    {
        Create,
        Enable,
        Disable,
        Destroy
    };
    struct Batch;
    friend class BorrowedList;

    using Behaviours = std::vector<SceneBehaviour*>;

    static bool ShouldBeOn(const Component& component);
    static bool IsDue(const SceneBehaviour& behaviour, Phase phase);
    static bool HasFlagsFor(const SceneBehaviour& behaviour, Phase phase);
    static void Call(SceneBehaviour& behaviour, Phase phase);
    static void CallAll(Behaviours& behaviours, Phase phase);
    static bool CallAll(std::span<SceneNode* const> roots, Phase phase); // false: there was none
    static void Gather(SceneNode& node, Phase phase, Behaviours& found);
    template <class Action>
    static void ForEachBehaviour(SceneNode& node, const Action& action);

    static void Refresh(SceneNode& node, bool isActive, bool isRunning);
    static void Refresh(SceneNode& node);
    static void SwitchFollower(Component& component);
    static void SwitchOn(std::span<SceneNode* const> roots);
    static void SwitchOff(std::span<SceneNode* const> roots);
    static void StopFibers(SceneNode& node);
    static void Expire(SceneNode& node);
    static void MarkBatch(SceneNode& node, std::uint32_t number);

    static Batch* _openBatches;
    static std::uint32_t _lastBatch;
};

}
