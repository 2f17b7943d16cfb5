/*
 * Makes objects out of content files in three stages. Open makes a file's objects without their
 * members and queues the file, Fill reads the members, and Complete runs the steps after loading
 * once nothing is left to fill. Advance drives the last two within a time limit, and Load does all
 * of it at once. Bad content goes to the fault receiver, and the rest loads on.
 */
#include "engine/assets/asset_store.h"

#include "engine/assets/json_overlay.h"
#include "engine/assets/load_hooks.h"
#include "engine/assets/store_references.h"
#include "engine/assets/value_reader.h"
#include "engine/base/engine_log.h"
#include "engine/base/error.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

constexpr std::string_view nestedKey = "$nested";
constexpr std::string_view useKey = "use";

WholeObject Whole(Object& object) { return Resolve(&object, *TypeOf<Object>().Type); }

}

void LoadedFile::VisitObjects(const std::function<void(Object&)>& visit) const
{
    if (Main)
        visit(*Main);
    for (auto& nested : Nested)
        visit(*nested.Object);
    if (Tree)
        Tree->VisitComponents(visit);
}

AssetStore::AssetStore(IContentFolder& folder, ContentList files, FaultReceiver faults)
    : _folder(folder),
      _files(std::move(files))
{
    SetFaultReceiver(std::move(faults));
}

AssetStore::~AssetStore() = default;

void AssetStore::SetFaultReceiver(FaultReceiver faults)
{
    // An empty receiver is replaced by the log, so the other methods call it without asking.
    _faults = faults ? std::move(faults) : [](const ContentFault& fault) { EngineLog::Error("{0}", fault.Text()); };
}

Object* AssetStore::Load(std::string_view address)
{
    Request(address);
    // This limit never runs out, so everything requested earlier is finished too.
    Advance(std::chrono::steady_clock::duration::max());
    auto* file = Find(address);
    return file ? file->MainObject() : nullptr;
}

void AssetStore::Request(std::string_view address) { Open(address); }

bool AssetStore::Advance(std::chrono::steady_clock::duration limit)
{
    const std::function<bool()> isTimeUp = [limit, start = std::chrono::steady_clock::now()] {
        return std::chrono::steady_clock::now() - start >= limit;
    };
    while (!_toFill.empty() || !_filled.empty())
    {
        // Steps run by Complete may request more files, so the loop looks at both queues again
        // afterwards.
        if (_toFill.empty())
        {
            Complete();
            continue;
        }
        auto* entry = _toFill.back();
        // Taken off before it is filled, as files opened meanwhile are put on the same end. An
        // unfinished one goes back on top and is the next to go on.
        _toFill.pop_back();
        if (Fill(*entry, isTimeUp))
            _filled.push_back(entry);
        else
            _toFill.push_back(entry);
        // Asked only after a file had its turn, so even a limit of 0 gets ahead. The answer is
        // false even if that was the last file; the next call completes it.
        if (isTimeUp())
            return false;
    }
    return true;
}

const LoadedFile* AssetStore::Find(std::string_view address) const
{
    // Files that are still being read are found too; IsComplete tells them apart.
    auto found = _entries.find(std::string(address));
    return found != _entries.end() ? &found->second->Loaded : nullptr;
}

std::unique_ptr<INodeTree> AssetStore::TakeScene(std::string_view address)
{
    auto found = _entries.find(std::string(address));
    if (found == _entries.end() || !found->second->Loaded.IsComplete ||
        found->second->Loaded.File.Kind != ContentKind::Scene)
        return nullptr;
    // The caller owns the tree from here on. Its name and entry are forgotten, so the next request
    // for this address reads the scene anew.
    auto tree = std::move(found->second->Loaded.Tree);
    _names.erase(tree->Main());
    _entries.erase(found);
    return tree;
}

// The entry of a file, its objects made; none when there is no such file.
AssetStore::Entry* AssetStore::Open(std::string_view address)
{
    std::string key(address);
    if (auto known = _entries.find(key); known != _entries.end())
        return known->second.get();
    auto* file = _files.Find(address);
    if (!file)
        return nullptr;

    // Entered before its objects are made, so opening the address again meanwhile gives this same
    // entry. Each entry is allocated on its own and keeps its place while the map grows, which the
    // pointers in the queues need.
    auto& entry = *(_entries[key] = std::make_unique<Entry>());
    entry.Loaded.File = *file;
    const auto path = file->Path();
    const FilePlace place(path);
    if (file->Kind == ContentKind::Asset)
    {
        entry.Json = ReadAsset(*file, entry.Loaded);
        if (entry.Json)
            MakeAssets(entry, place);
    }
    else if (auto* json = file->Kind == ContentKind::Scene ? (entry.Json = Read(*file)).get() : FindTemplate(address))
    {
        if (!_treeReader)
            throw InvalidOperationError("The asset store has no reader for " + file->Id + ".");
        TreeContext context(*this, entry);
        entry.Loaded.Tree = _treeReader->Make(*json, place, context);
    }
    // A file without a main object is not queued and never becomes complete. Its entry stays, so
    // its faults are not reported again on each request.
    if (auto* main = entry.Loaded.MainObject())
    {
        main->SetName(file->Name());
        _names[main] = key;
        _toFill.push_back(&entry);
    }
    return &entry;
}

std::unique_ptr<JsonValue> AssetStore::Read(const ContentFile& file) const
{
    // Only an Error becomes a fault here; other exceptions go on to the caller.
    try
    {
        return std::make_unique<JsonValue>(ParseJson(_folder.Read(file.Path())));
    }
    catch (const Error& error)
    {
        _faults({file.Path(), "", "a JSON text", error.Message()});
        return nullptr;
    }
}

// The text of an asset, laid over that of the one it uses. Those are noted among the user's templates.
std::unique_ptr<JsonValue> AssetStore::ReadAsset(const ContentFile& file, LoadedFile& user) const
{
    auto json = Read(file);
    auto* use = json ? json->Find(useKey) : nullptr;
    if (!use)
        return json;

    auto* used = use->AsText() ? _files.Find(*use->AsText()) : nullptr;
    if (!used || used->Kind != ContentKind::Asset)
    {
        _faults({file.Path(), std::string(useKey), "the address of an asset", use->ShortText()});
        return nullptr;
    }
    // Templates holds the whole chain so far, so a circle of any length is noticed. If A uses B
    // and B uses A, reading B finds A, the user itself; B gives nothing, and so A gives nothing
    // either.
    if (used->Address == user.File.Address || std::ranges::count(user.Templates, used->Address) > 0)
    {
        _faults({file.Path(), std::string(useKey), "an asset that doesn't use this one", used->Path()});
        return nullptr;
    }

    user.Templates.push_back(used->Address);
    // The deepest asset is read first. If A uses B and B uses C, then B is laid over C and A over
    // the result.
    auto whole = ReadAsset(*used, user);
    std::erase_if(*json->AsObject(), [](const JsonMember& member) { return member.Name == useKey; });
    if (whole)
        Overlay(*whole, std::move(*json));
    return whole;
}

const JsonValue* AssetStore::FindTemplate(std::string_view address)
{
    std::string key(address);
    if (auto known = _templates.find(key); known != _templates.end())
        return known->second.get();
    auto* file = _files.Find(address);
    if (!file || file->Kind != ContentKind::Blueprint)
        return nullptr;
    // A failed read is stored as well, so the file is not read and reported again before Complete
    // empties the templates. Until then the pointer given out stays good.
    return (_templates[key] = Read(*file)).get();
}

void AssetStore::MakeAssets(Entry& entry, const FilePlace& place)
{
    entry.Loaded.Main = MakeAsset(*entry.Json, place);
    if (!entry.Loaded.Main)
        return;

    // the readers of members know nothing of nested objects
    auto& members = *entry.Json->AsObject();
    // Moved out of the main object's members before Fill reads those. If it is no object, that is
    // reported and the main object still loads.
    auto nested = std::ranges::find(members, nestedKey, &JsonMember::Name);
    if (nested == members.end())
        return;
    const FilePlace nestedPlace(place, nestedKey);
    if (auto* objects = nested->Value.AsObject())
        entry.Nested = std::move(*objects);
    else
        Report(nestedPlace, "an object", nested->Value.ShortText());
    members.erase(nested);

    // Whatever can't be made is dropped here too, so both lists of nested objects match by index,
    // as Fill needs. Of two with the same name the first stays.
    std::erase_if(entry.Nested, [&](const JsonMember& member) {
        const FilePlace objectPlace(nestedPlace, member.Name);
        if (std::ranges::find(entry.Loaded.Nested, member.Name, &NestedAsset::Name) != entry.Loaded.Nested.end())
        {
            Report(objectPlace, "this name once", "it twice");
            return true;
        }
        if (member.Name.empty() || member.Name.find_first_of("/:[") != std::string::npos)
        {
            Report(objectPlace, "a name without /, : and [", JsonValue(member.Name).ShortText());
            return true;
        }
        auto object = MakeAsset(member.Value, objectPlace);
        if (!object)
            return true;
        object->SetName(member.Name);
        // A nested object is known by its file's address, a colon and its own name, as in
        // "UI/Atlas:sword".
        _names[object.get()] = entry.Loaded.File.Address + ":" + member.Name;
        entry.Loaded.Nested.push_back({member.Name, std::move(object)});
        return false;
    });
}

std::unique_ptr<Asset> AssetStore::MakeAsset(const JsonValue& json, const FilePlace& place) const
{
    auto* named = json.Find("$type");
    auto* name = named ? named->AsText() : nullptr;
    auto* type = name ? Types().Find(*name) : nullptr;
    // The class must be known, able to be made and derived from Asset. Only the bare object is
    // made here; its members wait for Fill.
    if (!type || !type->New || !type->Is(TypeOf<Asset>()))
    {
        Report(named ? FilePlace(place, "$type") : place, named ? "a class of assets" : "an object with \"$type\"",
               named             ? named->ShortText()
               : json.AsObject() ? "none"
                                 : json.ShortText());
        return nullptr;
    }
    return std::unique_ptr<Asset>(static_cast<Asset*>(Cast({Create(*type), type}, TypeOf<Asset>())));
}

// False when the time was up before the end.
bool AssetStore::Fill(Entry& entry, const std::function<bool()>& isTimeUp)
{
    const auto path = entry.Loaded.File.Path();
    const FilePlace place(path);
    if (entry.Loaded.Tree)
    {
        TreeContext context(*this, entry);
        // A tree may stop when the time is up and is called again later until it answers true. The
        // objects of an asset file are read in one go.
        if (!entry.Loaded.Tree->ReadMembers(context, isTimeUp))
            return false;
    }
    else
    {
        ReadMembers(entry, *entry.Loaded.Main, *entry.Json, place, nullptr);
        for (std::size_t i = 0; i < entry.Nested.size(); ++i)
            ReadMembers(entry, *entry.Loaded.Nested[i].Object, entry.Nested[i].Value,
                        {FilePlace(place, nestedKey), entry.Nested[i].Name}, nullptr);
    }
    entry.Json.reset();
    entry.Nested.clear();

    auto& references = entry.Loaded.References;
    // Sorting brings equal entries together, as unique only removes neighbours, and makes the
    // order independent of the order of reading.
    std::ranges::sort(references, {}, [](auto* file) -> auto& { return file->File.Id; });
    references.erase(std::ranges::unique(references).begin(), references.end());
    return true;
}

void AssetStore::ReadMembers(Entry& entry, Object& object, const JsonValue& json, const FilePlace& place, Object* scope)
{
    auto whole = Whole(object);
    References references(*this, entry, whole, scope);
    ValueReader(_faults, &references).ReadMembers(whole.Object, *whole.Class, json, place);
    references.ReadInner();
}

void AssetStore::Complete()
{
    // Taken out first, so that a step which loads something more doesn't change the list walked
    // here.
    auto files = std::exchange(_filled, {});
    // Nothing is left to fill, so no reader needs these texts now.
    _templates.clear();
    // A fixed order of the steps, whatever order the files were filled in.
    std::ranges::sort(files, {}, [](auto* entry) -> auto& { return entry->Loaded.File.Id; });
    for (auto* entry : files)
        entry->Loaded.VisitObjects([&](Object& object) { Run(RunAfterLoad, "AfterLoad", object, *entry); });
    // A second round, so that every object of these files has had its AfterLoad before the first
    // Enabled.
    for (auto* entry : files)
        if (entry->Loaded.Main) // components hear from their scene
            entry->Loaded.VisitObjects([&](Object& asset) { Run(RunEnabled, "Enabled", asset, *entry); });
    // Set last, so TakeScene can't give a scene away while its steps still run.
    for (auto* entry : files)
        entry->Loaded.IsComplete = true;
}

void AssetStore::Run(Step step, const char* name, Object& object, const Entry& entry) const
{
    try
    {
        step(Whole(object));
    }
    catch (...)
    {
        _faults({entry.Loaded.File.Path(), object.Name(), std::string("its step ") + name + " to succeed",
                 DescribeError(std::current_exception())});
    }
}

void AssetStore::Report(const FilePlace& place, std::string expected, std::string found) const
{
    _faults({std::string(place.File()), place.Path(), std::move(expected), std::move(found)});
}

}
