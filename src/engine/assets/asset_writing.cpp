#include "engine/assets/load_hooks.h"
#include "engine/assets/store_references.h"
#include "engine/base/error.h"

#include <algorithm>
#include <iterator>

// The part of the asset store that tools use: new assets, and files written back.

namespace Lib::Engine
{

AssetStore::Entry& AssetStore::EntryOf(std::string_view address) const
{
    auto found = _entries.find(std::string(address));
    if (found == _entries.end() || !found->second->Loaded.Main)
        throw InvalidOperationError("No asset is loaded from " + std::string(address) + ".");
    return *found->second;
}

Asset& AssetStore::Add(std::string_view address, std::unique_ptr<Asset> asset)
{
    if (_files.Find(address))
        throw InvalidOperationError("There is a content file " + std::string(address) + " already.");
    ContentFile file;
    file.Address = address;
    file.Id = std::string(ContentFile::IdPrefix) + file.Address + ".asset";
    file.Class = TypeOf(*asset).Name;
    _files.Add(file);
    auto& entry = *(_entries[file.Address] = std::make_unique<Entry>());
    entry.Loaded.File = file;
    entry.Loaded.Main = std::move(asset);
    entry.Loaded.Main->SetName(file.Name());
    entry.Loaded.IsComplete = true;
    _names[entry.Loaded.Main.get()] = file.Address;
    return *entry.Loaded.Main;
}

Asset& AssetStore::AddNested(std::string_view address, std::unique_ptr<Asset> asset)
{
    auto& file = EntryOf(address).Loaded;
    auto& nested = file.Nested;
    auto name = asset->Name();
    if (std::ranges::find(nested, name, &NestedAsset::Name) != nested.end())
        throw InvalidOperationError(std::string(address) + " has a nested object " + name + " already.");
    _names[asset.get()] = file.File.Address + ":" + name;
    return *nested.emplace_back(std::move(name), std::move(asset)).Object;
}

std::string AssetStore::TextOf(std::string_view address) const
{
    auto& entry = EntryOf(address);
    auto write = [&](Asset& asset) {
        auto& type = TypeOf(asset);
        auto whole = Resolve(&asset, *TypeOf<Asset>().Type);
        ReferenceTexts references(*this, entry, whole);
        JsonValue::Object members{{"$type", NameInFiles(type)}};
        std::ranges::move(
            ValueWriter(Defaults::LeaveOut, &references).WriteMembers(whole.Object, type, DefaultOf(type)),
            std::back_inserter(members));
        return members;
    };
    auto members = write(*entry.Loaded.Main);
    JsonValue::Object nested;
    for (auto& [name, object] : entry.Loaded.Nested)
        nested.push_back({name, write(*object)});
    if (!nested.empty())
        members.push_back({"$nested", std::move(nested)});
    return WriteJson(members, JsonLayout::Readable);
}

void AssetStore::Save(std::string_view address) { _folder.Write(EntryOf(address).Loaded.File.Path(), TextOf(address)); }

}
