/*
 * Keeps the active and running flags of nodes in step with their parents and scene, and calls the
 * callbacks that follow from a change. Refresh passes the flags down the tree and switches
 * components that are no behaviours on the way. SwitchOn and SwitchOff then gather the behaviours
 * that are due and call them by order number. When something has to be created, a batch holds back
 * the enabling until its OnCreated calls are done. Ending goes through disabling and destroying
 * before references expire. The open batches and borrowed lists are static and have no lock, so
 * all this belongs on one thread.
 */
#include "engine/scene/life_cycle.h"

#include "engine/loop/guard.h"
#include "engine/scene/component_class.h"
#include "engine/scene/frame_calls.h"
#include "engine/scene/scene_instance.h"

#include <algorithm>
#include <deque>

namespace Lib::Engine
{

// While the first OnCreated of a batch run. What one of them switches on in the same batch is created at
// once but enabled with the rest.
struct LifeCycle::Batch
{
    // Open batches form a stack through Outer, so they must end in the reverse order of their
    // making.
    Batch() : Number(++_lastBatch), Outer(_openBatches) { _openBatches = this; }
    ~Batch() { _openBatches = Outer; }

    static Batch* Of(const SceneNode& node)
    {
        // A node keeps the number of the last batch that marked it. Once that batch has ended the
        // number matches none, so nodes need no cleaning up.
        for (auto* batch = _openBatches; batch; batch = batch->Outer)
            if (batch->Number == node._batch)
                return batch;
        return nullptr;
    }

    std::uint32_t Number;
    Batch* Outer;
    std::vector<SceneNode*> Touched; // moved or switched on meanwhile, maybe out of the batch's trees
};

LifeCycle::Batch* LifeCycle::_openBatches = nullptr;
std::uint32_t LifeCycle::_lastBatch = 0;

// A list for one phase. Phases nest; their lists are used again, so that switching nodes allocates nothing.
class BorrowedList
{
public:
    BorrowedList()
    {
        if (_depth == _lists.size())
            _lists.emplace_back();
        _list = &_lists[_depth++];
    }

    ~BorrowedList()
    {
        _list->clear();
        --_depth;
    }

    BorrowedList(const BorrowedList&) = delete;
    BorrowedList& operator=(const BorrowedList&) = delete;

    LifeCycle::Behaviours& operator*() const { return *_list; }

private:
    // A deque, because growing at its end leaves the lists in place that outer phases still hold.
    static inline std::deque<LifeCycle::Behaviours> _lists;
    static inline std::size_t _depth = 0;

    LifeCycle::Behaviours* _list;
};

bool LifeCycle::ShouldBeOn(const Component& component)
{
    return component._isEnabled && !component._isEnding && component._node->_isRunning;
}

bool LifeCycle::CanRunFibers(const SceneBehaviour& behaviour)
{
    return behaviour._node && behaviour._node->_isRunning && !behaviour._isEnding;
}

bool LifeCycle::IsDue(const SceneBehaviour& behaviour, Phase phase)
{
    return HasFlagsFor(behaviour, phase) && !behaviour.IsExpired();
}

bool LifeCycle::HasFlagsFor(const SceneBehaviour& behaviour, Phase phase)
{
    if (behaviour._isDestroyed)
        return false;
    switch (phase)
    {
    case Phase::Create:
        // The behaviour's own enabled flag doesn't count: a disabled one is created too when its
        // node runs.
        return !behaviour._isCreated && !behaviour._isEnding && behaviour._node->_isRunning;
    case Phase::Enable:
        return !behaviour._isOn && behaviour._isCreated && ShouldBeOn(behaviour);
    case Phase::Disable:
        return behaviour._isOn && !ShouldBeOn(behaviour);
    case Phase::Destroy:
        break;
    }
    // No OnDestroyed without an OnCreated, and none while the behaviour is still on.
    if (!behaviour._isCreated || behaviour._isOn)
        return false;
    // a callback may have moved it to a tree that stays
    auto* node = behaviour._node;
    while (node && !node->_isEnding)
        node = node->_parent;
    return node != nullptr;
}

void LifeCycle::Call(SceneBehaviour& behaviour, Phase phase)
{
    // The state changes before the call, because the callback may lead back here.
    switch (phase)
    {
    case Phase::Create:
        behaviour._isCreated = true;
        Guard(&behaviour, [&] { behaviour.OnCreated(); });
        return;
    case Phase::Enable:
        behaviour._isOn = true;
        // Before the callback, so that what OnEnabled switches on comes later in the order of
        // enabling.
        FrameCalls::Add(behaviour, behaviour._class->OrderNumber);
        Guard(&behaviour, [&] { behaviour.OnEnabled(); });
        return;
    case Phase::Disable:
        behaviour._isOn = false;
        Guard(&behaviour, [&] { behaviour.OnDisabled(); });
        return;
    case Phase::Destroy:
        behaviour._isDestroyed = true;
        Guard(&behaviour, [&] { behaviour.OnDestroyed(); });
        return;
    }
}

void LifeCycle::CallAll(Behaviours& behaviours, Phase phase)
{
    auto byNumber = [](const SceneBehaviour* behaviour) { return behaviour->_class->OrderNumber; };
    // The stable sort keeps tree order among equal numbers: 0, 0, -5 becomes -5, 0, 0. It may
    // allocate, so a sorted list skips it.
    if (!std::ranges::is_sorted(behaviours, {}, byNumber))
        std::ranges::stable_sort(behaviours, {}, byNumber);
    for (auto* behaviour : behaviours)
        if (IsDue(*behaviour, phase))
            Call(*behaviour, phase);
}

bool LifeCycle::CallAll(std::span<SceneNode* const> roots, Phase phase)
{
    BorrowedList behaviours;
    for (auto* root : roots)
        Gather(*root, phase, *behaviours);
    CallAll(*behaviours, phase);
    // Also true when none of those gathered was still due at its turn.
    return !(*behaviours).empty();
}

template <class Action>
void LifeCycle::ForEachBehaviour(SceneNode& node, const Action& action)
{
    // A node's own behaviours come before those of its children. The action must not change the
    // tree, whose lists are being walked.
    for (auto& component : node._components)
        if (component->_isBehaviour)
            action(static_cast<SceneBehaviour&>(*component));
    for (auto& child : node._children)
        ForEachBehaviour(*child, action);
}

// Only a first choice: whoever calls them asks IsDue again.
void LifeCycle::Gather(SceneNode& node, Phase phase, Behaviours& found)
{
    ForEachBehaviour(node, [&](SceneBehaviour& behaviour) {
        if (HasFlagsFor(behaviour, phase))
            found.push_back(&behaviour);
    });
}

void LifeCycle::SwitchFollower(Component& component)
{
    if (component._isBehaviour)
        return;
    auto isOn = ShouldBeOn(component);
    if (component._isOn == isOn)
        return;
    // Set before the call, so that a way back here finds nothing to do. Refresh calls this while
    // it walks the node's lists, so OnSwitched must not add or remove components or children
    // there.
    component._isOn = isOn;
    Guard(&component, [&] { component.OnSwitched(isOn); });
}

void LifeCycle::Refresh(SceneNode& node, bool isActive, bool isRunning)
{
    // The arguments are the parent's flags. A node in a scene that isn't open can be active
    // without running, and then nothing on it is created or enabled.
    isActive = isActive && node._isActive;
    isRunning = isRunning && isActive && !node._isEnding;
    // then those below are as they should be
    if (node._isActiveInHierarchy == isActive && node._isRunning == isRunning)
        return;

    // Counts steps from active to inactive. The ending of a node changes only _isRunning and is
    // not counted.
    if (node._isActiveInHierarchy && !isActive)
        ++node._timesOff;
    node._isActiveInHierarchy = isActive;
    if (node._isRunning != isRunning)
    {
        node._isRunning = isRunning;
        for (auto& component : node._components)
            SwitchFollower(*component);
    }
    for (auto& child : node._children)
        Refresh(*child, isActive, isRunning);
}

void LifeCycle::Refresh(SceneNode& node)
{
    if (auto* parent = node._parent)
        Refresh(node, parent->_isActiveInHierarchy, parent->_isRunning);
    else
        Refresh(node, true, node._scene && node._scene->_state == SceneState::Open);
}

void LifeCycle::Settle(SceneNode& node)
{
    const bool wasRunning = node._isRunning;
    Refresh(node);
    // Nothing to switch, but the node may have left the batch's trees before its behaviours were
    // enabled. Noted here, it still gets its turn after the batch.
    if (node._isRunning == wasRunning)
    {
        if (auto* batch = Batch::Of(node))
            batch->Touched.push_back(&node);
        return;
    }
    SceneNode* root = &node;
    if (node._isRunning)
        SwitchOn({&root, 1});
    else
        SwitchOff({&root, 1});
}

void LifeCycle::Open(SceneInstance& scene)
{
    // A copy of the list, because callbacks may add or remove roots.
    std::vector<SceneNode*> roots;
    for (auto& root : scene._roots)
        roots.push_back(root.get());
    // All roots get their flags before the first OnCreated, so that it finds the other roots up to
    // date.
    for (auto* root : roots)
        Refresh(*root);
    if (!roots.empty())
        SwitchOn(roots);
}

void LifeCycle::MarkBatch(SceneNode& node, std::uint32_t number)
{
    node._batch = number;
    for (auto& child : node._children)
        MarkBatch(*child, number);
}

void LifeCycle::SwitchOn(std::span<SceneNode* const> roots)
{
    // Example: an OnCreated activates a child in its own tree. The child was marked with the
    // batch, so it is created here at once and enabled after the batch's other OnCreated calls.
    if (auto* batch = Batch::Of(*roots.front()))
    {
        batch->Touched.insert(batch->Touched.end(), roots.begin(), roots.end());
        CallAll(roots, Phase::Create);
        return;
    }
    BorrowedList created, enabled;
    for (auto* root : roots)
        ForEachBehaviour(*root, [&](SceneBehaviour& behaviour) {
            if (HasFlagsFor(behaviour, Phase::Create))
                (*created).push_back(&behaviour);
            else if (HasFlagsFor(behaviour, Phase::Enable))
                (*enabled).push_back(&behaviour);
        });
    if ((*created).empty())
    {
        CallAll(*enabled, Phase::Enable);
        return;
    }

    // Outlives the batch, which must be closed before the enabling: while it is open, Switched and
    // SwitchOn put enabling off.
    std::vector<SceneNode*> touched;
    {
        Batch batch;
        for (auto* root : roots)
            MarkBatch(*root, batch.Number);
        CallAll(*created, Phase::Create);
        touched = std::move(batch.Touched);
    }
    // Gathered anew, because OnCreated calls may have changed the trees. What is on already isn't
    // due again.
    CallAll(roots, Phase::Enable);
    CallAll(touched, Phase::Enable);
}

void LifeCycle::SwitchOff(std::span<SceneNode* const> roots)
{
    CallAll(roots, Phase::Disable);
    for (auto* root : roots)
        StopFibers(*root);
}

void LifeCycle::StopFibers(SceneNode& node)
{
    // an OnDisabled may have switched it on again
    if (node._isRunning)
        return;
    // By index, so that the loop holds if the list grows meanwhile.
    for (std::size_t i = 0; i < node._components.size(); ++i)
        if (auto& component = *node._components[i]; component._isBehaviour)
            static_cast<SceneBehaviour&>(component).StopFibers();
    for (std::size_t i = 0; i < node._children.size(); ++i)
        StopFibers(*node._children[i]);
}

void LifeCycle::Added(std::span<Component* const> components)
{
    BorrowedList behaviours;
    for (auto* component : components)
        if (component->_isBehaviour)
            (*behaviours).push_back(static_cast<SceneBehaviour*>(component));
        else
            SwitchFollower(*component);
    // All are created before the first is enabled, so an OnEnabled finds its new neighbours
    // created.
    CallAll(*behaviours, Phase::Create);
    CallAll(*behaviours, Phase::Enable);
}

void LifeCycle::Switched(Component& component)
{
    if (!component._isBehaviour)
    {
        SwitchFollower(component);
        return;
    }
    auto& behaviour = static_cast<SceneBehaviour&>(component);
    if (IsDue(behaviour, Phase::Disable))
        Call(behaviour, Phase::Disable);
    // in a batch that is still being created it is enabled with the rest
    else if (IsDue(behaviour, Phase::Enable) && !Batch::Of(*component._node))
        Call(behaviour, Phase::Enable);
}

void LifeCycle::Expire(SceneNode& node)
{
    // Must come after the last callbacks, because IsDue turns down what has expired.
    for (auto& component : node._components)
        component->Expire();
    node.Expire();
    for (auto& child : node._children)
        Expire(*child);
}

void LifeCycle::End(std::span<SceneNode* const> roots)
{
    // All roots are marked before the first behaviour is disabled, so its callback finds none of
    // them running.
    for (auto* root : roots)
    {
        root->_isEnding = true;
        Refresh(*root);
    }
    // again for what callbacks have moved here meanwhile
    do
        SwitchOff(roots);
    while (CallAll(roots, Phase::Destroy));
    for (auto* root : roots)
        Expire(*root);
}

void LifeCycle::End(Component& component)
{
    component._isEnding = true;
    if (component._isBehaviour)
    {
        auto& behaviour = static_cast<SceneBehaviour&>(component);
        if (IsDue(behaviour, Phase::Disable))
            Call(behaviour, Phase::Disable);
        behaviour.StopFibers();
        // IsDue would say no here, because it wants an ending node and this node may stay.
        // _isDestroyed is asked because OnDisabled may have ended the component already.
        if (behaviour._isCreated && !behaviour._isDestroyed)
            Call(behaviour, Phase::Destroy);
    }
    else
    {
        SwitchFollower(component);
    }
    component.Expire();
}

}
