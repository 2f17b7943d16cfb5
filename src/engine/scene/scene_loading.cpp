/*
 * Queues requests to load, activate and unload scenes and carries them out in RunAssetOperations.
 * A load waits in `loads`, has its packs fetched and its file read, and becomes a scene in
 * Receive, which ends the operation or queues the activation. Only one load is under way at a
 * time, guarded by isLoading, while `changes` keeps scenes from being opened or removed in the
 * middle of the call that asks.
 */
#include "engine/scene/scene_loading.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/content_loads.h"
#include "engine/base/error.h"
#include "engine/base/error_message.h"
#include "engine/scene/node_files.h"

#include <algorithm>
#include <map>
#include <string>

namespace Lib::Engine
{

namespace
{

class SceneOperation final : public LoadOperation
{
public:
    void Start() {}

    void End(std::shared_ptr<SceneInstance> scene)
    {
        Succeed(std::move(scene));
        LeaveToHandles();
    }

    void EndWith(std::string message)
    {
        Fail(std::make_exception_ptr(InvalidOperationError(std::move(message))));
        LeaveToHandles();
    }

    // The catalogue's progress is not that of one load, so a load still waiting its turn shows 0.
    float Progress() const override { return IsRead ? Catalogue::Files().Progress() : 0; }

    bool IsRead = false; // now
};

using Operation = std::shared_ptr<SceneOperation>;

struct Load
{
    std::string Address;
    SceneMode Mode;
    bool IsActivated;
    int Priority;
    Operation Operation;
};

// What is asked for is done in this order.
struct Change
{
    std::shared_ptr<SceneInstance> Scene;
    SceneState Target;
    Operation Operation;
};

std::vector<Load> loads; // in the order asked
// Set from the moment a load leaves the list until its file has arrived or its packs have failed.
bool isLoading = false;
std::vector<Change> changes;

// What a scene needs, by its address. A loaded pack costs only its index, so they stay.
std::map<std::string, PendingLoad<>> packsOfScenes;

SceneLoad Ask(std::shared_ptr<SceneInstance> scene, SceneState target)
{
    auto operation = StartLoad<SceneOperation>();
    changes.push_back({std::move(scene), target, operation});
    return SceneLoad(operation);
}

void Apply(const Change& change)
{
    // Looked up now and not when asked, since a change earlier in the queue may have altered it. A
    // null scene counts as removed and so ends in an error.
    auto state = change.Scene ? change.Scene->State() : SceneState::Removed;
    const bool isOpened = change.Target == SceneState::Open;
    // Unloading is fine for a scene that waits or is open, activating only for one that waits.
    if (state == SceneState::Removed || (isOpened && state == SceneState::Open))
    {
        change.Operation->EndWith(isOpened ? "Only a scene that is loaded and waits can be activated."
                                           : "There is no such scene to unload.");
        return;
    }
    if (isOpened)
        ActivateSceneNow(change.Scene);
    else
        UnloadSceneNow(*change.Scene);
    change.Operation->End(change.Scene);
}

void Receive(const Load& load, const LoadedFile* file, const PayloadHold& payloads)
{
    auto tree = file ? Catalogue::Files().TakeScene(load.Address) : nullptr;
    if (!tree)
    {
        load.Operation->EndWith("No scene at " + load.Address);
        return;
    }
    auto scene = static_cast<NodeTree&>(*tree).TakeScene(load.Address, load.Mode);
    scene->Hold(payloads);
    // The operation of an activated load ends only once the scene has been opened; otherwise it
    // ends here, with the scene still waiting.
    if (load.IsActivated)
        changes.push_back({scene, SceneState::Open, load.Operation});
    else
        load.Operation->End(scene);
}

void LoadNext();

void Read(Load load)
{
    load.Operation->IsRead = true;
    // Copied first, because the capture moves `load` away within the same call.
    auto address = load.Address;
    Catalogue::Files().Add(address, [load = std::move(load)](const LoadedFile* file, const PayloadHold& payloads) {
        // Must come before LoadNext, which does nothing while this is set.
        isLoading = false;
        Receive(load, file, payloads);
        LoadNext();
    });
}

void FetchAndRead(Load load)
{
    // Loads of the same address share one entry, so packs that have arrived are not asked for
    // again.
    auto [known, isNew] = packsOfScenes.try_emplace(load.Address);
    if (isNew)
        known->second = Catalogue::Download(load.Address);
    if (known->second.HasSucceeded())
        return Read(std::move(load));

    known->second.OnCompleted([load = std::move(load)](const PendingLoad<>& packs) {
        if (packs.HasSucceeded())
            return Read(load);
        load.Operation->EndWith("A content pack is missing for " + load.Address + ": " + MessageOf(packs.Error()));
        packsOfScenes.erase(load.Address);
        packs.Release();
        // LoadNext is not called here; the next RunAssetOperations goes on with the list.
        isLoading = false;
    });
}

// One after the other, because each may be large.
void LoadNext()
{
    if (isLoading || loads.empty())
        return;
    // Among equals the first is found, so loads of the same priority keep the order asked: of
    // priorities 0, 5, 5 the second goes first.
    auto first = std::ranges::max_element(loads, {}, &Load::Priority);
    auto load = std::move(*first);
    loads.erase(first);
    isLoading = true;
    FetchAndRead(std::move(load));
}

}

// Only joins the queue; reading begins at the earliest in the next RunAssetOperations.
SceneLoad LoadScene(std::string_view address, SceneMode mode, bool activateOnLoad, int priority)
{
    auto operation = StartLoad<SceneOperation>();
    loads.push_back({std::string(address), mode, activateOnLoad, priority, operation});
    return SceneLoad(operation);
}

SceneLoad ActivateScene(const std::shared_ptr<SceneInstance>& scene) { return Ask(scene, SceneState::Open); }

SceneLoad UnloadScene(const std::shared_ptr<SceneInstance>& scene) { return Ask(scene, SceneState::Removed); }

void RunAssetOperations()
{
    LoadNext();
    Catalogue::Advance();
    // The list is taken out before the loop, as a change may ask for further ones. Those land in
    // the new list and wait for the next call.
    for (auto& change : std::exchange(changes, {}))
    {
        Apply(change);
        TellOfFinishedLoads();
    }
}

void DropSceneLoads()
{
    loads.clear();
    changes.clear();
    packsOfScenes.clear();
    // Were this left set, LoadNext would start nothing afterwards.
    isLoading = false;
}

}
