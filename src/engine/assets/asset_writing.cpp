#include "engine/assets/store_references.h"
#include "engine/base/error.h"

#include <algorithm>

// The part of the asset store that tools use: new assets, and files written back.

namespace Lib::Engine
{

AssetStore::Entry& AssetStore::EntryOf(std::string_view address) const
{
    auto found = _entries.find(std::string(address));
    if (found == _entries.end() || !found->second->Loaded.MainObject())
        throw InvalidOperationError("No objects are loaded from " + std::string(address) + ".");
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

std::string AssetStore::TextOf(std::string_view address, FileForm form) const
{
    constexpr std::size_t longList = 256;
    auto& entry = EntryOf(address);
    auto write = [&](Object& object) {
        auto whole = Resolve(&object, *TypeOf<Object>().Type);
        ReferenceTexts references(*this, entry, whole);
        ValueWriter writer(Defaults::LeaveOut, &references);
        if (form == FileForm::Build)
            writer.PackListsFrom(longList);
        return writer.WriteMembers(whole.Object, *whole.Class, DefaultOf(*whole.Class));
    };
    if (entry.Loaded.Tree)
        return WriteJson(entry.Loaded.Tree->Write(write), JsonLayout::Readable);

    auto writeAsset = [&](Asset& asset) {
        auto members = write(asset);
        members.insert(members.begin(), {"$type", NameInFiles(TypeOf(asset))});
        return members;
    };
    auto members = writeAsset(*entry.Loaded.Main);
    JsonValue::Object nested;
    for (auto& [name, object] : entry.Loaded.Nested)
        nested.push_back({name, writeAsset(*object)});
    if (!nested.empty())
        members.push_back({"$nested", std::move(nested)});
    return WriteJson(members, JsonLayout::Readable);
}

void AssetStore::Save(std::string_view address) { _folder.Write(EntryOf(address).Loaded.File.Path(), TextOf(address)); }

}
