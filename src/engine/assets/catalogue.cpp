/*
 * Turns keys into locations and locations into shared load operations, for the one catalogue that
 * runs in the process. Start fills the tables from the given packs and the store's file list. A
 * key is then looked up as a whole, as a part and as a label, and Provide joins an operation that
 * is still held or starts one that waits on its packs. The tables point into each other, so they
 * are filled in a fixed order and dropped together by Stop.
 */
#include "engine/assets/catalogue.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/combined_loads.h"
#include "engine/assets/content_loads.h"
#include "engine/assets/content_pack.h"
#include "engine/assets/key_parts.h"
#include "engine/assets/provide_operation.h"
#include "engine/assets/resource_manager.h"
#include "engine/base/error.h"
#include "engine/base/process.h"
#include "engine/loop/clock.h"

#include <algorithm>
#include <map>

namespace Lib::Engine
{

namespace
{

struct Running
{
    explicit Running(AssetStore& store) : Loads(std::make_shared<ContentLoads>(store)) {}

    std::shared_ptr<ContentLoads> Loads;
    std::vector<AssetLocation> Locations; // ordered by internal id
    // Points into Locations, which must not grow or be reordered once this is filled.
    std::unordered_map<std::string, const AssetLocation*> ByKey;
    std::map<std::string, AssetLocation> Packs; // by name
    // Filled on first request by FindPart. Pointers to these entries are given out, and they stay
    // valid until Stop because a std::map doesn't move its nodes.
    std::map<std::string, AssetLocation> Parts; // by internal id

    // Loads of the same thing share one operation. A file in a pack has two: by its own provider, and out of the loaded
    // pack like an open file.
    using Key = std::tuple<const AssetLocation*, std::string_view, const ClassInfo*, WantedForm>;
    // Weak, so that the table alone keeps no operation alive. The provider id in the key is only a
    // view, so its text must live as long as the entry.
    std::map<Key, std::weak_ptr<ProvideOperation>> Provided;

    // Payloads of what FindResource has loaded, by address, held until the catalogue stops.
    std::unordered_map<std::string, PayloadHold> Resources;
};

std::unique_ptr<Running>& Current()
{
    // The pointer's holder is allocated once and not freed, so no destructor takes the catalogue
    // down at process exit. Stop has to do that.
    static auto& running = *new std::unique_ptr<Running>;
    return running;
}

Running& Started()
{
    if (!Current())
        throw InvalidOperationError("The catalogue has not been started.");
    return *Current();
}

std::vector<const AssetLocation*> WithLabel(std::string_view label)
{
    std::vector<const AssetLocation*> found;
    for (auto& location : Started().Locations)
        if (std::ranges::find(location.Labels, label) != location.Labels.end())
            found.push_back(&location);
    return found;
}

// "UI/Atlas[sword]" and "UI/Atlas:sword" name a part of UI/Atlas
const AssetLocation* FindPart(const std::string& key)
{
    auto parts = ExtractKeyAndSubKey(key);
    // The colon form wins over brackets and splits at the first colon: "UI/Atlas:sword" gives
    // "UI/Atlas" and "sword".
    if (const auto colon = key.find(':'); colon != std::string::npos)
        parts = {std::string_view(key).substr(0, colon), std::string_view(key).substr(colon + 1)};
    if (!parts || parts->SubKey.empty())
        return nullptr;

    auto& running = Started();
    const auto whole = running.ByKey.find(std::string(parts->MainKey));
    if (whole == running.ByKey.end())
        return nullptr;
    // Built on the internal id of the whole, so that both spellings, and address or internal id
    // before them, end at the same entry and share its loads. If UI/Atlas has the internal id
    // "a1", both give "a1[sword]".
    auto id = whole->second->InternalId + "[" + std::string(parts->SubKey) + "]";
    // The part starts as a copy of its whole and so has the same provider, labels and packs.
    // Whether the whole really contains such a part isn't checked here.
    auto [known, isNew] = running.Parts.try_emplace(id, *whole->second);
    if (isNew)
        known->second.InternalId = id;
    return &known->second;
}

// An exact address or internal id hides a part, and a part hides a label of the same text. Only a
// label can give more than one location.
std::vector<const AssetLocation*> FindAll(std::string_view text)
{
    const std::string key(text);
    if (auto found = Started().ByKey.find(key); found != Started().ByKey.end())
        return {found->second};
    if (auto* part = FindPart(key))
        return {part};
    return WithLabel(key);
}

const AssetLocation* Find(std::string_view key)
{
    auto found = FindAll(key);
    return found.empty() ? nullptr : found.front();
}

std::shared_ptr<LoadOperation> StartFailed(std::exception_ptr error)
{
    return StartLoad<FinishedLoad>(LoadStatus::Failed, std::any(), std::move(error));
}

std::shared_ptr<LoadOperation> StartUnknown(std::string_view key)
{
    return StartFailed(std::make_exception_ptr(KeyNotFoundError("No location for key " + std::string(key))));
}

// Declared ahead because the two overloads call each other: the longer one uses this one for the
// packs.
PendingLoad<> Provide(const AssetLocation& location, const WantedObjects& wanted);

PendingLoad<> Provide(const AssetLocation& location, std::string_view providerId, const WantedObjects& wanted,
                      const std::vector<const AssetLocation*>& dependencies)
{
    // The reference outlives the calls for the packs below, which add entries to the same map,
    // since insertion into a std::map leaves the others in place.
    auto& known = Started().Provided[{&location, providerId, wanted.Class, wanted.Form}];
    // A failed operation isn't joined, so asking again after a failure starts a new one. The same
    // goes for one that nobody holds any more.
    if (auto operation = known.lock(); operation && operation->IsHeld() && operation->Status() != LoadStatus::Failed)
    {
        // The joining caller gets a hold of its own, so that its release doesn't end the load for
        // the others.
        operation->Acquire();
        return PendingLoad<>(operation);
    }
    std::vector<PendingLoad<>> packs;
    for (auto* pack : dependencies)
    {
        auto provider = ResourceManager::FindProvider(pack->Provider);
        // This goes one level deep: Start gives pack locations no dependencies, and a file lists
        // its pack's further packs itself. Without a known provider the pack is loaded with no
        // class.
        packs.push_back(Provide(*pack, {provider ? provider->GetDefaultType(*pack) : nullptr}));
    }
    auto operation = StartLoad<ProvideOperation>(location, providerId, wanted, std::move(packs));
    known = operation;
    return PendingLoad<>(operation);
}

PendingLoad<> Provide(const AssetLocation& location, const WantedObjects& wanted)
{
    return Provide(location, location.Provider, wanted, location.Dependencies);
}

}

void Catalogue::Start(AssetStore& store, const std::vector<PackDescription>& packs)
{
    Stop();
    Current() = std::make_unique<Running>(store);
    auto& running = *Current();
    // Packs come first, because the files below keep pointers to these entries.
    for (auto& pack : packs)
        running.Packs[pack.Options.Name] = {.InternalId = pack.Id,
                                            .Provider = pack.Provider,
                                            .Options = std::make_shared<ContentPackOptions>(pack.Options)};
    for (auto& file : store.Files().Files())
    {
        AssetLocation location{.InternalId = file.Id,
                               .Address = file.Address,
                               .Class = file.Class.empty() ? nullptr : Types().Find(file.Class),
                               .Labels = file.Labels,
                               .Provider = ContentFileProvider::Id};
        auto name = [](const PackDescription& pack) -> auto& { return pack.Options.Name; };
        // A file whose bundle is not among the packs keeps the content file provider and no
        // dependencies, and so loads as an open file.
        if (auto pack = std::ranges::find(packs, file.Bundle, name); pack != packs.end())
        {
            location.Provider = pack->AssetProvider;
            location.Dependencies.push_back(&running.Packs[file.Bundle]);
            for (auto& other : pack->Dependencies)
                location.Dependencies.push_back(&running.Packs[other]);
        }
        running.Locations.push_back(std::move(location));
    }
    // A second pass, since the vector may move its elements while it grows. emplace keeps what is
    // there, so of two locations with the same key the first one wins.
    for (auto& location : running.Locations)
    {
        running.ByKey.emplace(location.Address, &location);
        running.ByKey.emplace(location.InternalId, &location);
    }
    ResourceManager::AddProvider(ContentFileProvider::Id, std::make_shared<ContentFileProvider>(running.Loads));
}

// The tables go last, because operations refer to locations in them. It also works when nothing
// runs, as on the first Start.
void Catalogue::Stop()
{
    DropLoads();
    if (Current())
        Current()->Loads->Drop();
    ResourceManager::Reset();
    KnownPacks::Clear();
    Current().reset();
}

void Catalogue::Advance()
{
    ResourceManager::Advance(static_cast<float>(Clock::UnscaledDelta()));
    // Without a started catalogue only this step is left out, so the frame loop may call Advance
    // at any time.
    if (Current())
        Current()->Loads->Advance(IsHeadless() ? std::chrono::steady_clock::duration::max() : TimePerFrame);
    TellOfFinishedLoads();
}

ContentLoads& Catalogue::Files() { return *Started().Loads; }

PendingLoad<> Catalogue::LoadPacked(std::string_view internalId, const WantedObjects& wanted)
{
    auto* location = Find(internalId);
    // Goes past the location's own provider and its packs, as the pack is loaded already. The
    // other provider id also keeps this operation apart from the one that Load shares for the same
    // file.
    return location ? Provide(*location, ContentFileProvider::Id, wanted, {}) : PendingLoad<>(StartUnknown(internalId));
}

PendingLoad<std::vector<const AssetLocation*>> Catalogue::Locations(std::string_view key)
{
    return Completed<std::vector<const AssetLocation*>>(FindAll(key));
}

PendingLoad<std::vector<Object*>> Catalogue::LoadObjects(const AssetLocation& location)
{
    return Provide(location, {&TypeOf<Object>(), WantedForm::List}).As<std::vector<Object*>>();
}

PendingLoad<> Catalogue::Download(std::string_view key) { return Download(FindAll(key)); }

PendingLoad<> Catalogue::Download(const std::vector<const AssetLocation*>& locations)
{
    std::vector<const AssetLocation*> packs;
    // Locations often share packs, so each pack is taken once, in the order in which it is first
    // met. Files outside packs add nothing, and an unknown key has no locations, so both can end
    // in the finished load below.
    for (auto* location : locations)
        for (auto* pack : location->Dependencies)
            if (std::ranges::find(packs, pack) == packs.end())
                packs.push_back(pack);
    if (packs.empty())
        return PendingLoad<>(StartLoad<FinishedLoad>(LoadStatus::Succeeded, std::any()));

    std::vector<PendingLoad<>> loads;
    for (auto* pack : packs)
        loads.push_back(Provide(*pack, {}));
    return PendingLoad<>(StartLoad<ListLoad>(std::move(loads), TypeOf<Object>(), nullptr));
}

PendingLoad<std::vector<PendingLoad<>>> Catalogue::Group(std::vector<PendingLoad<>> loads, bool releaseAllOnFailure)
{
    return PendingLoad<std::vector<PendingLoad<>>>(StartLoad<GroupLoad>(std::move(loads), releaseAllOnFailure));
}

// A key that is only a label loads the first location with it.
Catalogue::Operation Catalogue::StartLoadOf(std::string_view key, const ClassInfo& type)
{
    auto* location = Find(key);
    return location ? Provide(*location, {&type}).Operation() : StartUnknown(key);
}

Catalogue::Operation Catalogue::StartLoadOfAll(std::string_view label, const ClassInfo& type,
                                               std::function<void(Object&)> perAsset)
{
    auto locations = WithLabel(label);
    if (locations.empty())
        return StartUnknown(label);

    std::vector<PendingLoad<>> loads;
    // A location without a known class is loaded all the same, and ListLoad sorts it out by the
    // object's real class. Loading as Object lets requests for different classes share operations.
    // If no location fits, the list is empty, while an unknown label fails.
    for (auto* location : locations)
        if (!location->Class || location->Class->Is(type))
            loads.push_back(Provide(*location, {&TypeOf<Object>()}));
    return StartLoad<ListLoad>(std::move(loads), type, std::move(perAsset));
}

Catalogue::Operation Catalogue::StartChain(const PendingLoad<>& load,
                                           std::function<Operation(const PendingLoad<>&)> next)
{
    return StartLoad<ChainLoad>(load, std::move(next));
}

Catalogue::Operation Catalogue::StartCompleted(std::any result, std::exception_ptr error)
{
    const auto status = error || !result.has_value() ? LoadStatus::Failed : LoadStatus::Succeeded;
    return StartLoad<FinishedLoad>(status, std::move(result), std::move(error));
}

// Only a whole address or internal id counts here, not a part or label: the name "Fonts/Main"
// looks for "Resources/Fonts/Main".
Object* Catalogue::FindResource(std::string_view name, const ClassInfo& type)
{
    auto& running = Started();
    const auto address = "Resources/" + std::string(name);
    if (!running.ByKey.contains(address))
        return nullptr;

    auto found = std::make_shared<Object*>();
    // The callback owns its share of the result, so it doesn't depend on this call's stack. A null
    // file leaves the result null.
    running.Loads->Add(address, [found, address, &running, &type](const LoadedFile* file, PayloadHold payloads) {
        running.Resources[address] = std::move(payloads);
        *found = file ? AssetStore::FindPart(*file, "", type) : nullptr;
    });
    running.Loads->Finish();
    return *found;
}

}
