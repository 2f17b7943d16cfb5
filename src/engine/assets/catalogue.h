#pragma once

#include "engine/assets/asset_provider.h"
#include "engine/assets/pending_load.h"
#include "engine/describe/type_table.h"

#include <chrono>
#include <memory>
#include <string_view>

namespace Lib::Engine
{

class AssetStore;
class ContentLoads;

// Finds and loads the game's content by address, label or internal id. One per process; main thread only.
//
// An address may name a part, as references in files do: "UI/Atlas:sword", "UI/Row:RowView". Of a template a
// load gives the root node, or the root's first component of the class asked for.
//
// An unknown key, a wrong class, a missing file: the load fails, nothing is thrown and nothing retried.
struct Catalogue
{
    // Programs call StartContent, which also knows scenes. The store must outlive the catalogue.
    static void Start(AssetStore& store, const std::vector<PackDescription>& packs = {});

    // Makes all handles invalid.
    static void Stop();

    // The frame's "asset operations" step. A client spends at most TimePerFrame on making objects, a server
    // makes all in one go.
    static void Advance();
    static inline std::chrono::steady_clock::duration TimePerFrame = std::chrono::milliseconds(10);

    // For layers that load files of their own kind.
    static ContentLoads& Files();

    // For content packs: something from a pack that is loaded, by its internal id.
    static PendingLoad<> LoadPacked(std::string_view internalId, const WantedObjects& wanted);

    // Those of a label, ordered by internal id and compared by code unit: the same on every machine. Of another key
    // its one location; none for an unknown one.
    static PendingLoad<std::vector<const AssetLocation*>> Locations(std::string_view key);

    template <class T>
    static PendingLoad<T> Load(std::string_view key)
    {
        return PendingLoad<T>(StartLoadOf(key, TypeOf<T>()));
    }

    // All main objects with the label that are of the class, in the order of locations. The callback gets each
    // of them when all are there.
    template <class T>
    static PendingLoad<std::vector<T*>> LoadAll(std::string_view label, std::function<void(T&)> perAsset = {})
    {
        std::function<void(Object&)> callback;
        if (perAsset)
            callback = [perAsset = std::move(perAsset)](Object& object) { perAsset(dynamic_cast<T&>(object)); };
        return PendingLoad<std::vector<T*>>(StartLoadOfAll(label, TypeOf<T>(), std::move(callback)));
    }

    // The main object, then the nested ones in the order of the file; of a template its root node only.
    static PendingLoad<std::vector<Object*>> LoadObjects(const AssetLocation& location);

    // Fetches the content packs that are needed. With nothing to fetch it is done at once, with 0 bytes.
    static PendingLoad<> Download(std::string_view key);
    static PendingLoad<> Download(const std::vector<const AssetLocation*>& locations);

    // Done when all of them are; gives them in order. It fails when one fails. It holds them until it is released
    // itself. With releaseAllOnFailure a failure also releases the loads as their starter would.
    static PendingLoad<std::vector<PendingLoad<>>> Group(std::vector<PendingLoad<>> loads,
                                                         bool releaseAllOnFailure = false);

    // Calls back with the finished load, also a failed one, and goes on with the load that the callback answers.
    // It holds the first one until it is released itself; the second one is its own.
    template <class T, class Callback>
    static auto Chain(const PendingLoad<T>& load, Callback callback)
    {
        using Next = std::invoke_result_t<Callback&, PendingLoad<T>>;
        return Next(StartChain(load, [callback = std::move(callback)](const PendingLoad<>& finished) mutable {
            return callback(finished.template As<T>()).Operation();
        }));
    }

    // A finished one. It has failed when there is an error or no object.
    template <class T = Object>
    static PendingLoad<T> Completed(typename LoadResult<T>::Type result, std::exception_ptr error = nullptr)
    {
        return PendingLoad<T>(StartCompleted(LoadResult<T>::Keep(std::move(result)), std::move(error)));
    }

    // An asset of the folder Resources, at once. None when it is missing or of another class.
    template <class T>
    static T* LoadResource(std::string_view name)
    {
        return dynamic_cast<T*>(FindResource(name, TypeOf<T>()));
    }

private:
    using Operation = std::shared_ptr<LoadOperation>;

    static Operation StartLoadOf(std::string_view key, const ClassInfo& type);
    static Operation StartLoadOfAll(std::string_view label, const ClassInfo& type,
                                    std::function<void(Object&)> perAsset);
    static Operation StartChain(const PendingLoad<>& load, std::function<Operation(const PendingLoad<>&)> next);
    static Operation StartCompleted(std::any result, std::exception_ptr error);
    static Object* FindResource(std::string_view name, const ClassInfo& type);
};

}
