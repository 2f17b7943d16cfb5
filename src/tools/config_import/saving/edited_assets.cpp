/*
 * Loads the content into an AssetStore and works out, from snapshots of assets as JSON, which
 * values were changed and what the files would then say. A caller finds an asset, calls SetDirty,
 * changes it and collects the lines with TakeChanges. MakeTexts patches the file texts at the end,
 * and CheckAgainst compares with a second EditedAssets that has read them. All of this rests on
 * _changes, which holds the first snapshot of each asset touched or made; an asset that isn't in
 * it is left out of every result.
 */
#include "tools/config_import/saving/edited_assets.h"

#include "engine/assets/imported_content.h"
#include "engine/assets/value_writer.h"
#include "engine/describe/members.h"
#include "engine/scene/scene_node.h"
#include "engine_support/scene/ab_parsing.h"
#include "tools/config_import/import_utils.h"
#include "tools/config_import/saving/content_folders.h"
#include "tools/config_import/saving/text_patch.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;

namespace
{

// As the file of an asset names others.
class ReferenceTexts final : public IReferenceWriter
{
public:
    ReferenceTexts(const AssetStore& store, const Asset& writer) : _store(store), _file(store.ReferenceTo(writer))
    {
        _file = _file.substr(0, _file.find(':'));
    }

    // "Units/Tank:Gun" is written ":Gun" in the file Units/Tank and in full elsewhere. A main
    // asset has no colon and is written in full everywhere.
    std::string Write(const void* slot, const TypeInfo& type) override
    {
        // What is no object lies inside this one; no sheet can name it, so it never changes.
        auto* object = static_cast<Object*>(Cast(Pointed(slot, type), TypeOf<Object>()));
        auto text = object ? _store.ReferenceTo(*object) : "";
        return text.starts_with(_file + ":") ? text.substr(_file.size()) : text;
    }

private:
    const AssetStore& _store;
    std::string _file;
};

std::string NewText(std::string_view name, std::string_view value)
{
    return Format("{{\n  \"{0}\": \"{1}\"\n}}\n", name, value);
}

// Loading has wrapped the items of drop tables, so that they follow the A/B flags. Files name them plainly.
void Unwrap(JsonValue& value)
{
    // A wrapper is known by a $type that begins with "AB" and just one member besides, whose value
    // takes its place. That value is copied out first, since it lies inside the one being
    // overwritten.
    auto* type = value.Find("$type");
    if (type && type->AsText()->starts_with("AB") && value.AsObject()->size() == 2)
        value = JsonValue(value.AsObject()->back().Value);
    else if (auto* members = value.AsObject())
        for (auto& member : *members)
            Unwrap(member.Value);
    else if (auto* elements = value.AsArray())
        std::ranges::for_each(*elements, &Unwrap);
}

}

EditedAssets::EditedAssets(IContentFolder& content, const std::function<void(AssetStore&)>& beforeLoad)
    : _content(content)
{
    // Shared, as the receivers handed out below may be kept and called after this constructor has
    // ended.
    auto faults = std::make_shared<std::string>();
    const FaultReceiver note = [faults](const ContentFault& fault) {
        *faults += (faults->empty() ? "" : "\n") + fault.Text();
    };

    _texts = std::make_unique<ImportedContent>(content, note);
    _store = std::make_unique<AssetStore>(*_texts, ListWithImports(*_texts, note), note);
    _store->SetTreeReader(_trees);
    if (beforeLoad)
        beforeLoad(*_store);

    for (auto& file : _store->Files().Files())
        if (file.Kind != ContentKind::Scene)
            _store->Request(file.Address);
    _store->Advance(std::chrono::steady_clock::duration::max());
    if (!faults->empty())
        throw ImportError(*faults);

    // Filled just once: what Add or GetABConfigContent makes later isn't found by name, only by
    // reference.
    for (auto& file : _store->Files().Files())
        if (auto* loaded = _store->Find(file.Address); loaded && loaded->Main)
            loaded->VisitObjects([&](Object& object) { _byName.emplace(object.Name(), static_cast<Asset*>(&object)); });
}

Asset* EditedAssets::FindContent(std::string_view name, const ClassInfo& type, std::string_view folder) const
{
    Asset* found = nullptr;
    for (auto [entry, end] = _byName.equal_range(name); entry != end; ++entry)
    {
        auto& asset = *entry->second;
        // The slash keeps the folder "Units" from matching "UnitsOld/Tank".
        if (!TypeOf(asset).Is(type) ||
            (!folder.empty() && !_store->ReferenceTo(asset).starts_with(std::string(folder) + "/")))
            continue;
        // The search goes on after a match, since a second one of fitting type and folder must be
        // an error and not a matter of order.
        if (found)
            throw ImportError(
                Format("{0} names both {1} and {2}", name, _store->ReferenceTo(*found), _store->ReferenceTo(asset)));
        found = &asset;
    }
    return found;
}

std::vector<SceneNode*> EditedAssets::GetBlueprints(std::string_view folder)
{
    std::vector<SceneNode*> roots;
    for (auto& file : _store->Files().Files())
        if (file.Kind == ContentKind::Blueprint && file.Address.starts_with(std::string(folder) + "/"))
            roots.push_back(_store->Load<SceneNode>(file.Address));
    return roots;
}

Asset* EditedAssets::FindByReference(const std::string& reference)
{
    // "Units/Tank:Gun" is the part Gun of the file Units/Tank; without a colon the file's main
    // asset is meant. Null when the store has no such file.
    auto colon = reference.find(':');
    auto* file = _store->Find(reference.substr(0, colon));
    if (!file || colon == reference.npos)
        return file ? file->Main.get() : nullptr;
    return static_cast<Asset*>(AssetStore::FindPart(*file, reference.substr(colon + 1), TypeOf<Asset>()));
}

Asset& EditedAssets::GetABConfigContentIfExists(Asset& source, std::string_view tag)
{
    auto own = ABParsing::GetABFlag(source);
    if (tag.empty() || own == tag)
        return source;
    // From here on the tag is neither empty nor the source's own, so any flag the source has is
    // the wrong one.
    if (own)
        throw ImportError("Mismatched AB tags");

    auto* variant = FindByReference(_store->ReferenceTo(source) + ABParsing::DELIM + std::string(tag));
    return variant ? *variant : source;
}

Asset& EditedAssets::GetABConfigContent(Asset& source, std::string_view tag)
{
    auto& known = GetABConfigContentIfExists(source, tag);
    // Past this, the source itself has come back without the flag, which means that no variant
    // exists.
    if (tag.empty() || ABParsing::GetABFlag(known) == tag)
        return known;
    if (!IsMainAsset(source))
        throw ImportError(_store->ReferenceTo(source) + " is a nested object, which has no variants");

    auto original = WholeOf(source);
    const WholeObject copy{Create(*original.Class), original.Class};
    // Owned before the values are copied, so that an error in CopyValue doesn't leak it.
    std::unique_ptr<Asset> owned(static_cast<Asset*>(Cast(copy, TypeOf<Asset>())));
    CopyValue(copy.Object, original.Object, *original.Class->Type);

    auto& variant = _store->Add(_store->ReferenceTo(source) + ABParsing::DELIM + std::string(tag), std::move(owned));
    // The first state is that of the fresh copy, so only values changed after this are written,
    // into a text that begins as a mere "use" of the source. A variant left as it was copied gets
    // no file.
    _changes.Add(&variant, {.AtFirst = Write(variant), .NewText = NewText("use", _store->ReferenceTo(source))});
    return variant;
}

Asset& EditedAssets::Add(std::string_view address, std::unique_ptr<Asset> asset)
{
    auto& added = _store->Add(address, std::move(asset));
    _changes.Add(&added, {.AtFirst = Write(added), .NewText = NewText("$type", NameInFiles(TypeOf(added)))});
    return added;
}

JsonValue EditedAssets::Write(const Asset& asset, bool isLean) const
{
    auto whole = WholeOf(asset);
    ReferenceTexts references(*_store, asset);
    JsonValue members = ValueWriter(isLean ? Defaults::LeaveOut : Defaults::Write, &references)
                            .WriteMembers(whole.Object, *whole.Class, DefaultOf(*whole.Class));
    Unwrap(members);
    return members;
}

void EditedAssets::SetDirty(Asset& asset)
{
    // AtFirst is taken once and serves the whole run; AtLastReport is taken anew after each
    // TakeChanges. If the asset has been changed already, that change becomes part of the snapshot
    // and is lost to the reports.
    if (!_changes.Contains(&asset))
        _changes.Add(&asset, {Write(asset)});
    if (auto& before = _changes.At(&asset).AtLastReport; !before)
    {
        before = Write(asset);
        _unreported.push_back(&asset);
    }
}

std::vector<std::string> EditedAssets::TakeChanges(const std::string& writer)
{
    std::vector<std::string> lines;
    // Emptying both this list and AtLastReport lets the next SetDirty open a new report.
    for (auto* asset : std::exchange(_unreported, {}))
    {
        auto& change = _changes.At(asset);
        auto own = ListChanges(*std::exchange(change.AtLastReport, {}), Write(*asset));
        // A writer whose changes came to nothing isn't named.
        if (!own.empty())
            change.Writers.push_back(writer);
        lines.insert(lines.end(), own.begin(), own.end());
    }
    return lines;
}

std::size_t EditedAssets::CountChangedValues() const
{
    std::size_t count = 0;
    for (auto& [asset, change] : _changes)
        count += ListChanges(change.AtFirst, Write(*asset)).size();
    return count;
}

std::map<std::string, std::string> EditedAssets::MakeTexts() const
{
    std::map<std::string, std::string> texts;
    for (auto& [asset, change] : _changes)
    {
        auto after = Write(*asset), lean = Write(*asset, true);
        if (after == change.AtFirst)
            continue;

        const auto path = PathOf(*asset);
        // A main asset and its nested ones share a path: the text is fetched for the first of
        // them, and each later patch works on what the earlier ones left.
        if (!texts.contains(path))
            texts[path] = change.NewText.empty() ? _content.Read(path) : change.NewText;

        auto place =
            IsMainAsset(*asset) ? std::vector<std::string>() : std::vector<std::string>{"$nested", asset->Name()};
        texts[path] = PatchText(texts[path], place, {change.AtFirst, after, lean});
    }
    return texts;
}

std::string EditedAssets::WritersOf(const std::string& path) const
{
    std::string writers;
    for (auto& [asset, change] : _changes)
        if (PathOf(*asset) == path)
            for (auto& writer : change.Writers)
                writers += (writers.empty() ? "" : ", ") + writer;
    return writers;
}

void EditedAssets::CheckAgainst(EditedAssets& reread) const
{
    for (auto& [asset, change] : _changes)
    {
        auto values = Write(*asset);
        if (values == change.AtFirst)
            continue;

        // Without a twin the first values stand in for it, so that every changed value is missing
        // there and the first is reported.
        auto* twin = reread.FindByReference(_store->ReferenceTo(*asset));
        auto read = ListChanges(change.AtFirst, twin ? reread.Write(*twin) : change.AtFirst);
        for (auto& line : ListChanges(change.AtFirst, values))
            if (std::ranges::count(read, line) == 0)
                throw ImportError(Format("{0}: {1} would not read as it was changed: {2}", WritersOf(PathOf(*asset)),
                                         PathOf(*asset), line));
    }
}

}
