/*
 * Follows a value address from a target asset through fields, list elements and bag parameters to
 * the memory of one member. The constructor walks all parts but the last and leaves in _container
 * the record, list or bag that holds the endpoint; Export and Import take the last step
 * themselves. On the way _assetRoot is the asset being walked in, and _mainImportableConfigRoot
 * the latest one with a file of its own. With an A/B tag, Import walks again from that config, so
 * that the value lands in the variant.
 */
#include "tools/config_import/rows/assignment_pathway.h"

#include "battle/abilities/nodegraph/parameter_bag.h"
#include "engine/describe/members.h"
#include "engine/scene/scene_node.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;
using Lib::NodeGraph::ParameterBag;

static Place FindField(const Place& record, std::string_view name)
{
    // A type without a class has no members, and falls through to the error. A member is found by
    // either its name in the code or its name in files.
    if (auto* type = record.Type->Class)
        for (auto& field : type->Order)
            if (field.Row->Name == name || field.Row->FileName() == name)
                return {static_cast<char*>(record.Data) + field.Offset, field.Row->Type};
    throw ImportError(
        Format("{0} has no member {1}", record.Type->Class ? record.Type->Class->Name : "A plain value", name));
}

static ParameterBag& BagAt(const Place& place)
{
    if (place.Type != TypePointer<ParameterBag>)
        throw ImportError("Target is not a ParameterBag");
    return *static_cast<ParameterBag*>(place.Data);
}

// A missing parameter gives a place without data and no error: Enter reports it as nothing there,
// while Import takes it as the sign to add one.
Place FindParameter(const Place& bag, std::string_view name)
{
    auto* parameter = BagAt(bag).TryGetParameter(name);
    if (!parameter)
        return {};
    // The value is looked up in the actual class of the parameter, since the type of "_value"
    // depends on it.
    auto whole = WholeOf(*parameter);
    return FindField({whole.Object, whole.Class->Type}, "_value");
}

// Equal types are copied. Beyond that a float may go into an optional float, and a config into a
// reference that Refer accepts. A null config is passed on as an empty object.
void Assign(const Place& place, const Value& value)
{
    auto* config = value.As<Asset*>();
    auto* number = value.As<float>();
    if (value.Type() == place.Type)
        CopyValue(place.Data, value.Data(), *place.Type);
    else if (number && place.Type == TypePointer<std::optional<float>>)
        *static_cast<std::optional<float>*>(place.Data) = *number;
    else if (!config || place.Type->Kind != TypeKind::Reference ||
             !Refer(place.Data, *place.Type, *config ? WholeOf(**config) : WholeObject()))
        throw ImportError("The value doesn't have the type of its target");
}

AssignmentPathway::AssignmentPathway(const ImportContext& context) : _context(context), _parts(context.Address.Parts())
{
    if (_parts.empty())
        throw ImportError("Address is empty!");
    Trace(context.Target, 0);
}

void AssignmentPathway::Trace(Asset& from, std::size_t firstPart)
{
    EnterAsset(from, firstPart);
    // Of three parts, the first two are entered here. The last is left alone, because a parameter
    // that doesn't exist yet may still be imported.
    for (auto part = firstPart; part + 1 < _parts.size(); ++part)
        Enter(Step(_parts[part], false), part + 1);
}

void AssignmentPathway::Enter(Place place, std::size_t nextPart)
{
    auto nothing = [&] {
        return ImportError("There is nothing at " + _parts[nextPart - 1].Name + " in value address");
    };
    if (!place.Data)
        throw nothing();

    if (place.Type->Kind == TypeKind::Optional || place.Type->Kind == TypeKind::Wrapper)
    {
        std::size_t count = 0;
        // An optional or wrapper takes no part of the address: the walk goes straight on to its
        // element. If there is none, the null data ends in the error above.
        return Enter({place.Type->List->Elements(place.Data, count), place.Type->Element}, nextPart);
    }

    // Records and lists that lie inside their owner become the container where they are. A plain
    // value has nothing further to step into.
    if (!place.Type->Pointer)
    {
        if (IsPlain(place.Type->Kind))
            throw ImportError("Unknown waypoint");
        _container = place;
        return;
    }

    auto object = Pointed(place.Data, *place.Type);
    if (!object.Object)
        throw nothing();
    if (object.Class->Is(TypeOf<SceneNode>()) || object.Class->Is(TypeOf<Component>()))
        throw ImportError("There is a SceneNode in value address");

    // An asset goes through EnterAsset, so that the roots follow it. Any other object belongs to
    // the asset that the walk is already in.
    if (auto* asset = static_cast<Asset*>(Cast(object, TypeOf<Asset>())))
        EnterAsset(*asset, nextPart);
    else
        _container = {object.Object, object.Class->Type};
}

void AssignmentPathway::EnterAsset(Asset& asset, std::size_t nextPart)
{
    auto& assets = _context.Run.Assets;
    bool hasOwnFile = assets.IsMainAsset(asset);
    if (hasOwnFile && !IsImportable(TypeOf(asset)))
        throw ImportError(Format(
            "There is a standalone StagedObject {0} in value address that's not a IImportableConfig", asset.Name()));

    // Only an asset with its own file is looked up by the run's tag; a nested one is entered as it
    // is.
    _assetRoot = hasOwnFile ? &assets.GetABConfigContentIfExists(asset, _context.Run.ABTag) : &asset;
    // Both are kept for Import, which restarts at this config and skips the parts that led to it.
    if (hasOwnFile)
        std::tie(_mainImportableConfigRoot, _nextAddressIndexAfterImportableConfig) = std::pair(_assetRoot, nextPart);

    auto whole = WholeOf(*_assetRoot);
    _container = {whole.Object, whole.Class->Type};
}

Place AssignmentPathway::Step(const AddressPart& part, bool isImport) const
{
    if (part.What == AddressPart::Kind::FieldAddress)
        return FindField(_container, part.Name);
    if (part.What == AddressPart::Kind::ParameterAddress)
        return FindParameter(_container, part.Name);
    return FindElement(part, isImport);
}

// Lists never grow.
Place AssignmentPathway::FindElement(const AddressPart& part, bool isImport) const
{
    auto& list = *_container.Type;
    if (list.Kind != TypeKind::List)
        throw ImportError("Target is not a list");

    // Indices count from 1, so 3 is two element sizes after the first. Zero, negative numbers and
    // those beyond the count are errors; isImport only chooses the message.
    auto raw = GetRawIndex(part);
    if (raw == 0)
        throw ImportError("Zero index");

    std::size_t count = 0;
    auto* first = static_cast<char*>(list.List->Elements(_container.Data, count));
    if (raw < 0 || std::size_t(raw) > count)
        throw ImportError(isImport ? "Unimplemented yet: unknown index handling"
                                   : "Unimplemented yet: unknown index export");
    return {first + std::size_t(raw - 1) * list.Element->Size, list.Element};
}

// The index is written in the address, comes from the surrounding submapper, or is read from the
// cell that the part names.
std::int32_t AssignmentPathway::GetRawIndex(const AddressPart& part) const
{
    if (part.What == AddressPart::Kind::FixedIndexAddress)
        return ImportUtils::ReadInt(part.Name);

    if (part.What == AddressPart::Kind::IndexAddress)
        return _context.RawIndex ? *_context.RawIndex : throw ImportError("Not in an IndexedSubmapper context");

    auto* cell = _context.SourceValues.Use(part.Name);
    return cell ? cell->ToInt(true) : throw ImportError("No source value for index");
}

Place AssignmentPathway::Export() { return Step(Endpoint(), false); }

void AssignmentPathway::Import(const Value& value)
{
    auto& assets = _context.Run.Assets;
    auto& tag = _context.Run.ABTag;
    if (!tag.empty())
    {
        // a variant shares the nested objects of its default
        if (_assetRoot != _mainImportableConfigRoot)
            throw ImportError(_assetRoot->Name() + " is a nested object, which has no variants");
        // If part 1 led to this config, the index is 2 and the walk goes on with part 2.
        // Afterwards _container and _assetRoot belong to the variant.
        Trace(assets.GetABConfigContent(*_mainImportableConfigRoot, tag), _nextAddressIndexAfterImportableConfig);
    }

    // This has to follow the second walk, or the default would be marked in place of the variant.
    assets.SetDirty(*_assetRoot);
    if (Endpoint().What == AddressPart::Kind::ParameterAddress && !Export().Data)
    {
        // The parameter is added with the type of the value, so that the step below finds it and
        // Assign sees equal types. For a config this is refused.
        auto* config = value.As<Asset*>();
        BagAt(_container)
            .AddParameter(Endpoint().Name,
                          config ? throw ImportError("A new parameter can't name a config") : *value.Type());
    }
    Assign(Step(Endpoint(), true), value);
}

}
