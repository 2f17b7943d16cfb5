/*
 * Takes scenes from waiting over open to removed, and ends single nodes and components.
 * SceneChange does the inner work for the free functions; they share SceneList, with the open
 * scenes, the active one and a separate scene for kept nodes. What ends first gets its last
 * callbacks from LifeCycle::End, then leaves its list, and its memory goes to ReleaseLater.
 * Destroy only marks and queues an object, and RunDestructions works through the queue.
 */
#include "engine/scene/scenes.h"

#include "engine/base/engine_log.h"
#include "engine/base/release_later.h"
#include "engine/loop/application.h"
#include "engine/loop/guard.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/scene_list.h"
#include "engine/scene/scene_search.h"

#include <algorithm>

namespace Lib::Engine
{

// The steps that need the inner parts of nodes and scenes.
class SceneChange
{
public:
    static std::shared_ptr<SceneInstance> Make(std::string address, SceneMode mode,
                                               std::vector<std::unique_ptr<SceneNode>> roots,
                                               std::unique_ptr<SceneSettings> settings)
    {
        auto scene = std::make_shared<SceneInstance>();
        // "Scenes/Boot" becomes "Boot". Without a slash rfind gives npos, which plus 1 is 0, so
        // the whole address is the name. The next line moves the address away, so this comes
        // first.
        scene->_name = address.substr(address.rfind('/') + 1);
        scene->_address = std::move(address);
        scene->_mode = mode;
        if (settings)
            scene->_settings = std::move(settings);
        for (auto& root : roots)
            SceneList::Put(std::move(root), *scene);
        return scene;
    }

    static void Open(const std::shared_ptr<SceneInstance>& scene)
    {
        if (scene->_state != SceneState::Waiting)
            throw InvalidOperationError("The scene " + scene->_name + " was opened before.");

        // Over before the first new callback: a dying singleton clears the registration of its class.
        if (scene->_mode == SceneMode::Single)
            for (auto& old : std::vector(SceneList::Open))
                Remove(*old);

        // A Single scene is listed and active before its callbacks run, so root nodes made there
        // go into it. One of another mode becomes active only if no scene is.
        scene->_state = SceneState::Open;
        SceneList::Open.push_back(scene);
        if (scene->_mode == SceneMode::Single || !SceneList::Active)
            SceneList::Active = scene.get();
        LifeCycle::Open(*scene);
        // its own callbacks may have removed it
        if (scene->_state != SceneState::Open)
            return;

        // Set before the event, so that IsSceneLoaded is already true for its listeners.
        scene->_isAnnounced = true;
        Guard(nullptr, [&] { SceneLoaded().Raise(*scene); });
        // The exchange answers the old value, so the hooks run for the first scene that gets this
        // far; RemoveKept resets the flag for a new start.
        if (!std::exchange(_hadScene, true))
            RunStartupHooks(StartupStage::AfterFirstScene);
    }

    static void Remove(SceneInstance& scene)
    {
        // Read before the state changes: a waiting scene goes without the unloaded event, and so
        // does one removed a second time.
        const bool wasOpen = scene._state == SceneState::Open;
        scene._state = SceneState::Removed;

        // The list may hold the last owner, and the scene is used until the end of this function.
        std::shared_ptr<SceneInstance> self;
        auto place = std::ranges::find(SceneList::Open, &scene, &std::shared_ptr<SceneInstance>::get);
        if (place != SceneList::Open.end())
        {
            self = std::move(*place);
            SceneList::Open.erase(place);
        }
        if (SceneList::Active == &scene)
            SceneList::Active = SceneList::Open.empty() ? nullptr : SceneList::Open.front().get();

        // A callback may take a child out of its parent: it becomes one more root, and its turn comes too.
        while (!scene._roots.empty())
            RemoveRoots(scene, scene._roots.size());
        scene._payloads.clear();
        if (wasOpen)
            Guard(nullptr, [&] { SceneUnloaded().Raise(scene); });
    }

    static void RemoveKept()
    {
        auto& kept = SceneList::Kept();
        // what callbacks make from here on gets none itself
        kept._state = SceneState::Removed;
        // One root at a time, so each has had its callbacks and is released before the next, in
        // the order of the list.
        while (!kept._roots.empty())
            RemoveRoots(kept, 1);
        kept._payloads.clear();
        kept._state = SceneState::Open;
        _hadScene = false;
    }

    static void Keep(SceneNode& node)
    {
        auto& kept = SceneList::Kept();
        if (node.Root()._scene == &kept)
            return;
        if (node._parent || !node._scene)
        {
            EngineLog::Warning(&node, "Only a root node of a scene can be kept across scenes, {0} is none.",
                               node.Text());
            return;
        }
        // Copied, not moved, because nodes left in the scene may need the payloads too; those held
        // already are skipped. This has to come before Put, which changes node._scene.
        for (auto& hold : node._scene->_payloads)
            if (std::ranges::find(kept._payloads, hold) == kept._payloads.end())
                kept._payloads.push_back(hold);
        SceneList::Put(node.Detach(), kept);
        LifeCycle::Settle(node);
    }

    static void Await(SceneNode& node)
    {
        RequireRemovable(node);
        node._isAwaitingEnd = true;
        // IsAwaitingEnd looks upwards, so its answer may have changed for the nodes below as well.
        TellFollowersBelow(node);
    }

    static void Await(Component& component)
    {
        RequireRemovable(component);
        component._isAwaitingEnd = true;
        component.Node().TellFollowers();
    }

    static void Remove(SceneNode& node)
    {
        // A last callback that destroys its own node again ends here.
        if (node._isEnding)
            return;
        RequireRemovable(node);
        SceneNode* root = &node;
        LifeCycle::End({&root, 1});
        ReleaseLater(node.Detach());
    }

    static void Remove(Component& component)
    {
        if (component._isEnding)
            return;
        RequireRemovable(component);
        LifeCycle::End(component);
        auto& node = component.Node();
        // Looked up after the callbacks, which may have changed the list.
        auto place = std::ranges::find(node._components, &component, &std::unique_ptr<Component>::get);
        ReleaseLater(std::move(*place));
        node._components.erase(place);
    }

private:
    static void RequireRemovable(const SceneNode& node)
    {
        if (!node.Siblings())
            throw InvalidOperationError("The template " + node.Text() + " cannot be destroyed.");
    }

    static void RequireRemovable(const Component& component)
    {
        if (&component.GetTransform() == &component)
            throw InvalidOperationError(component.Text() + " cannot be destroyed without its node.");
    }

    static void TellFollowersBelow(SceneNode& node)
    {
        node.TellFollowers();
        for (auto& child : node._children)
            TellFollowersBelow(*child);
    }

    static void RemoveRoots(SceneInstance& scene, std::size_t count)
    {
        std::vector<SceneNode*> roots;
        for (std::size_t i = 0; i < count; ++i)
            roots.push_back(scene._roots[i].get());
        LifeCycle::End(roots);

        // Only roots that were ended go; ones that callbacks added stay for the next turn of the
        // caller's loop. Moving leaves null behind, so no element shifts during the loop, and the
        // nulls are erased after it. A root that was moved elsewhere has another _scene by now and
        // is detached from where it stands.
        for (auto& root : scene._roots)
            if (root->_isEnding)
                ReleaseLater(std::move(root));
        std::erase(scene._roots, nullptr);
        // callbacks may have put one somewhere else
        for (auto* root : roots)
            if (root->_scene != &scene)
                ReleaseLater(root->Detach());
    }

    static inline bool _hadScene = false;
};

SceneInstance& SceneList::Kept()
{
    // Open from the start, as it does not pass through SceneChange::Open. Nothing deletes it, so
    // it still stands while static objects are destroyed.
    static auto& kept = [] -> SceneInstance& {
        auto& made = *new SceneInstance;
        made._state = SceneState::Open;
        return made;
    }();
    return kept;
}

// Gives the node no callbacks: Keep and MakeNode settle it afterwards, and for a scene being made
// that waits until Open.
void SceneList::Put(std::unique_ptr<SceneNode> root, SceneInstance& scene)
{
    root->_parent = nullptr;
    root->_scene = &scene;
    scene._roots.push_back(std::move(root));
}

void SceneList::AddRoot(std::unique_ptr<SceneNode> root) { Put(std::move(root), Active ? *Active : Kept()); }

const std::vector<std::shared_ptr<SceneInstance>>& OpenScenes() { return SceneList::Open; }

SceneInstance* ActiveScene() { return SceneList::Active; }

void SetActiveScene(SceneInstance& scene)
{
    if (scene.State() != SceneState::Open)
        throw InvalidOperationError("The scene " + scene.Name() + " is not open.");
    SceneList::Active = &scene;
}

bool IsSceneLoaded(std::string_view name)
{
    return std::ranges::any_of(SceneList::Open,
                               [&](auto& scene) { return scene->IsAnnounced() && scene->Name() == name; });
}

EventList<SceneInstance&>& SceneLoaded()
{
    static auto& loaded = *new EventList<SceneInstance&>;
    return loaded;
}

EventList<SceneInstance&>& SceneUnloaded()
{
    static auto& unloaded = *new EventList<SceneInstance&>;
    return unloaded;
}

void KeepAcrossScenes(SceneNode& node) { SceneChange::Keep(node); }

std::shared_ptr<SceneInstance> MakeScene(std::string address, SceneMode mode,
                                         std::vector<std::unique_ptr<SceneNode>> roots,
                                         std::unique_ptr<SceneSettings> settings)
{
    return SceneChange::Make(std::move(address), mode, std::move(roots), std::move(settings));
}

void ActivateSceneNow(const std::shared_ptr<SceneInstance>& scene) { SceneChange::Open(scene); }

void UnloadSceneNow(SceneInstance& scene) { SceneChange::Remove(scene); }

void DestroyAllScenes()
{
    // A copy, because Remove erases from the list.
    for (auto& scene : std::vector(SceneList::Open))
        SceneChange::Remove(*scene);
    SceneChange::RemoveKept();
}

SceneNode& MakeNode(std::string name, SceneNode* parent)
{
    auto made = std::make_unique<SceneNode>(std::move(name));
    auto& node = *made;
    if (parent)
        return parent->AddChild(std::move(made));
    SceneList::AddRoot(std::move(made));
    // AddChild settles a child itself; a root has to be settled here.
    LifeCycle::Settle(node);
    return node;
}

void DestroyNow(SceneNode& node) { SceneChange::Remove(node); }

void DestroyNow(Component& component) { SceneChange::Remove(component); }

// References instead of pointers: an object that ends before its turn, or is queued twice, reads
// as none and is passed over.
static std::vector<Ref<Object>> awaitingEnd;

void Destroy(SceneNode& node)
{
    // Throws for a template before anything is queued.
    SceneChange::Await(node);
    awaitingEnd.push_back(&node);
}

void Destroy(Component& component)
{
    SceneChange::Await(component);
    awaitingEnd.push_back(&component);
}

Ref<SceneNode> FindNode(std::string_view name)
{
    Ref<SceneNode> found;
    VisitAllNodes(false, [&](const SceneNode& node) {
        if (node.Name() != name)
            return false;
        found = const_cast<SceneNode*>(&node);
        return true;
    });
    return found;
}

void RunDestructions()
{
    // what is asked for in last callbacks follows at once
    for (std::size_t i = 0; i < awaitingEnd.size(); ++i)
    {
        // Copied, because a callback may call Destroy, and the list may then move its elements.
        // The size is read anew in each turn for the same reason.
        auto object = awaitingEnd[i];
        if (auto* node = object.As<SceneNode>().Get())
            Guard(node, [&] { DestroyNow(*node); });
        else if (auto* component = object.As<Component>().Get())
            Guard(component, [&] { DestroyNow(*component); });
    }
    awaitingEnd.clear();
}

}
