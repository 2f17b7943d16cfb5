/*
 * Turns the reference texts of content files into objects and objects back into texts. On reading,
 * References::Read lets FindTarget search this file or open another one, and puts off texts with
 * '#' until ReadInner, when the holder has its members. On writing, ReferenceTexts::Write looks
 * for a name from the inside out: in the holder, in the file's tree, then in the whole store.
 * TreeContext offers the reading side to node trees for one file. Reading reports faults and goes
 * on, while writing throws.
 */
#include "engine/assets/store_references.h"

#include "engine/assets/inner_path.h"
#include "engine/base/error.h"
#include "engine/base/nearest_names.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// The node itself, or its component of the class named or wanted.
Object* FindInTree(INodeTree& tree, Object* node, std::string_view component, const ClassInfo& wanted)
{
    if (!node)
        return nullptr;
    if (!component.empty())
    {
        // TakeIndex splits the text before the class is looked up: "Label[1]" leaves "Label" and
        // index 1, the second component of that class.
        std::size_t index = 0;
        auto* type = TakeIndex(component, index) ? Types().Find(component) : nullptr;
        return type ? tree.FindComponent(*node, *type, index) : nullptr;
    }
    // Without a component in the text the wanted class decides: a node that is of this class is
    // the target itself, otherwise its first component of the class.
    return TypeOf(*node).Is(wanted) ? node : tree.FindComponent(*node, wanted);
}

std::string NearestAddress(const ContentList& files, std::string_view address)
{
    // No hint for an address that exists, since the mistake then lies elsewhere, as in the part
    // after the colon.
    if (address.empty() || files.Find(address))
        return {};
    std::vector<std::string> addresses;
    for (auto& file : files.Files())
        addresses.push_back(file.Address);
    return NearestHint(address, addresses);
}

}

Object* AssetStore::FindTarget(std::string_view text, const ClassInfo& wanted, Entry& from, Object* scope)
{
    // "Preloaded/UI/Atlas:sword" gives the base "Preloaded/UI/Atlas" and the part "sword".
    // ":sword" gives an empty base, which means this file. Without a colon the whole text is the
    // base.
    const auto colon = text.find(':');
    const auto base = text.substr(0, colon);
    const auto part = colon == std::string_view::npos ? std::string_view() : text.substr(colon + 1);
    if (base.starts_with('@'))
    {
        auto* tree = from.Loaded.Tree.get();
        return tree ? FindInTree(*tree, tree->FindNode(scope, base.substr(1)), part, wanted) : nullptr;
    }
    auto* file = base.empty() ? &from : Open(base);
    if (!file)
        return nullptr;
    // Notes the other files this one points into, scenes excepted. A file referred to twice is
    // noted twice.
    if (file != &from && file->Loaded.File.Kind != ContentKind::Scene)
        from.Loaded.References.push_back(&file->Loaded);
    return FindPart(file->Loaded, part, wanted);
}

Object* AssetStore::FindPart(const LoadedFile& file, std::string_view part, const ClassInfo& wanted)
{
    if (auto* tree = file.Tree.get())
        return FindInTree(*tree, tree->Main(), part, wanted);
    // In a file without a tree the wanted class isn't looked at, so the caller must check that the
    // object fits, as Read does with Refer.
    if (part.empty())
        return file.Main.get();
    auto nested = std::ranges::find(file.Nested, part, &NestedAsset::Name);
    return nested != file.Nested.end() ? nested->Object.get() : nullptr;
}

void AssetStore::References::Read(void* slot, const TypeInfo& type, const std::string& text, const FilePlace& place)
{
    // Built ahead because a '#' text is judged later in ReadInner, when the place is no longer at
    // hand.
    ContentFault fault{std::string(place.File()), place.Path(), ExpectedText(type), JsonValue(text).ShortText()};
    if (text.starts_with('#'))
    {
        // The slot is kept as a bare address, so it must not move before ReadInner has run.
        _inner.push_back({slot, &type, text.substr(1), std::move(fault)});
        return;
    }
    auto* target = _store.FindTarget(text, *type.Element->Class, _entry, _scope);
    if (target && Refer(slot, type, Resolve(target, *TypeOf<Object>().Type)))
        return;

    // The explanation depends on what went wrong: an object of another class is named with its
    // class, an unknown address gets the nearest one, and for a node path the tree explains it.
    const auto base = std::string_view(text).substr(0, text.find(':'));
    if (target)
        fault.Found += ", which is a " + TypeOf(*target).Name;
    else if (!base.starts_with('@'))
        fault.Found += NearestAddress(_store.Files(), base);
    else if (_entry.Loaded.Tree)
        fault.Found += _entry.Loaded.Tree->ExplainPath(_scope, base.substr(1));
    _store._faults(fault);
}

void AssetStore::References::ReadInner()
{
    for (auto& inner : _inner)
    {
        auto target = FindInside(_holder, inner.Text);
        if (!target.Object || !Refer(inner.Slot, *inner.Type, target))
            _store._faults(inner.Fault);
    }
}

const JsonValue* AssetStore::TreeContext::FindTemplate(std::string_view address)
{
    // Noted before the search, so the list also has the addresses of templates that weren't found.
    _entry.Loaded.Templates.emplace_back(address);
    return _store.FindTemplate(address);
}

std::string AssetStore::TreeContext::ExplainAddress(std::string_view address)
{
    return NearestAddress(_store.Files(), address);
}

void AssetStore::TreeContext::ReadMembers(Object& object, const JsonValue& json, const FilePlace& place, Object* scope)
{
    _store.ReadMembers(_entry, object, json, place, scope);
}

void AssetStore::TreeContext::ReadMember(Object& object, std::string_view member, const JsonValue& json,
                                         const FilePlace& place, Object* scope)
{
    // The whole object is the holder, though one member is read, so a '#' text in it may lead to
    // other parts of the object.
    auto whole = Resolve(&object, *TypeOf<Object>().Type);
    References references(_store, _entry, whole, scope);
    ValueReader(_store._faults, &references).ReadMember(whole.Object, *whole.Class, member, json, place);
    // Comes after the member is read, since the object named may be part of the new value.
    references.ReadInner();
}

void AssetStore::TreeContext::Report(const FilePlace& place, std::string expected, std::string found)
{
    _store.Report(place, std::move(expected), std::move(found));
}

std::string AssetStore::ReferenceTexts::Write(const void* slot, const TypeInfo& type)
{
    auto target = Pointed(slot, type);
    // None if the target is no Object; then it can be named only by its path inside the holder.
    auto* object = target.Class ? static_cast<Object*>(Cast(target, TypeOf<Object>())) : nullptr;
    if (!object)
    {
        if (auto path = FindPathInside(_holder, target.Object))
            return "#" + *path;
        throw InvalidOperationError("A member of " + _entry.Loaded.File.Id + " refers to an object outside of it.");
    }
    if (std::string path; _entry.Loaded.Tree && _entry.Loaded.Tree->FindPath(*object, path))
        return "@" + path;
    auto text = _store.ReferenceTo(*object);
    if (text.empty())
        throw InvalidOperationError(_entry.Loaded.File.Id + " refers to " + object->Text() + ", which no file has.");
    auto& own = _entry.Loaded.File.Address;
    // A part of the same file loses the address: "Preloaded/UI/Atlas:sword" is written as ":sword"
    // there. The colon in the comparison keeps an address that merely begins alike from being cut.
    return text.starts_with(own + ":") ? text.substr(own.size()) : text;
}

std::string AssetStore::ReferenceTo(const Object& object) const
{
    if (auto known = _names.find(&object); known != _names.end())
        return known->second;
    // of the other objects only the components of a template's root can be named from outside
    std::string path;
    // A path that starts with ':' is a component of the root. For other nodes the result is empty,
    // which Write turns into an exception.
    for (auto& [address, entry] : _entries)
        if (entry->Loaded.Tree && entry->Loaded.Tree->FindPath(object, path))
            return path.starts_with(':') ? address + path : "";
    return {};
}

ContentFault AssetStore::PlaceOf(const Object& object) const
{
    if (auto known = _names.find(&object); known != _names.end())
    {
        // A nested asset known as "Preloaded/UI/Atlas:sword" is placed at "$nested.sword" in its
        // file; a main object has no colon and gets an empty path.
        const auto colon = known->second.find(':');
        auto* file = _files.Find(known->second.substr(0, colon));
        return {file->Path(), colon == std::string::npos ? "" : "$nested." + known->second.substr(colon + 1), "", ""};
    }
    std::string path;
    for (auto& [address, entry] : _entries)
        if (entry->Loaded.Tree && entry->Loaded.Tree->FindPath(object, path))
            return {entry->Loaded.File.Path(), path, "", ""};
    // An object that no file has is at least described by its own text, with an empty file.
    return {"", object.Text(), "", ""};
}

}
