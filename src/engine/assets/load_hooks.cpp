/*
 * Runs the hooks that classes have registered, base classes before the object's own class.
 * RunAfterLoad and RunInside call each other down through the stored members, so inner objects
 * have had their AfterLoad before the outer one gets its own. CopyAsset uses both parts: it copies
 * the values, turns inner references towards the copy and only then runs the hooks.
 */
#include "engine/assets/load_hooks.h"

#include "engine/assets/inner_path.h"

namespace Lib::Engine
{

namespace
{

void RunHook(const WholeObject& object, Hook ClassInfo::* hook)
{
    // the farthest ancestor first
    auto& ancestors = object.Class->Ancestors;
    // A base's hook gets the address of that base part, which is why the offset is added.
    for (auto ancestor = ancestors.rbegin(); ancestor != ancestors.rend(); ++ancestor)
        if (!ancestor->IsMarker && ancestor->Class->*hook)
            (ancestor->Class->*hook)(static_cast<char*>(object.Object) + ancestor->Offset);
    if (object.Class->*hook)
        (object.Class->*hook)(object.Object);
}

void RunInside(void* value, const TypeInfo& type);

void RunInsideMembers(const WholeObject& object)
{
    for (auto& field : object.Class->Order)
        if (field.Row->Stored)
            RunInside(static_cast<char*>(object.Object) + field.Offset, *field.Row->Type);
}

void RunInside(void* value, const TypeInfo& type)
{
    std::size_t count = 0;
    switch (type.Kind)
    {
    case TypeKind::Class:
        return RunAfterLoad({value, type.Class});
    case TypeKind::List:
    case TypeKind::Optional:
    case TypeKind::Wrapper:
        if (IsPlain(type.Element->Kind))
            return;
        // Elements also sets count, so the loop may test it only after this call.
        for (auto* at = static_cast<char*>(type.List->Elements(value, count)); count; --count, at += type.Element->Size)
            RunInside(at, *type.Element);
        return;
    case TypeKind::Map:
        // The visitor takes its context as a plain void*, hence the const_cast; the callback only
        // reads the type.
        return type.Map->Visit(value, const_cast<TypeInfo*>(type.Element), [](void* element, const void*, void* at) {
            RunInside(at, *static_cast<const TypeInfo*>(element));
        });
    case TypeKind::Shared:
        if (type.Pointer->IsShared(value))
            return;
        [[fallthrough]];
    case TypeKind::Owned:
        if (auto object = Pointed(value, type); object.Object && object.Class)
            RunAfterLoad(object);
        return;
    default:
        return;
    }
}

}

void ReferToOwnParts(const WholeObject& copy, const WholeObject& source)
{
    VisitReferences(copy.Object, *copy.Class->Type, [&](void* slot, const TypeInfo& member) {
        auto target = Pointed(slot, member);
        // References to engine objects stay as copied; only those to other described objects are
        // looked up inside the source.
        if (!target.Object || !target.Class || target.Class->Is(TypeOf<Object>()))
            return;
        // A target outside the source has no path, and its reference stays as it is.
        if (auto path = FindPathInside(source, target.Object))
            Refer(slot, member, FindInside(copy, *path));
    });
}

void RunAfterLoad(const WholeObject& object)
{
    RunInsideMembers(object);
    RunOwnAfterLoad(object);
}

void RunOwnAfterLoad(const WholeObject& object) { RunHook(object, &ClassInfo::AfterLoad); }

void RunEnabled(const WholeObject& object) { RunHook(object, &ClassInfo::Enabled); }

void RunPrepare(const WholeObject& object) { RunHook(object, &ClassInfo::Prepare); }

std::unique_ptr<Asset> CopyAsset(const Asset& asset)
{
    auto& type = TypeOf(asset);
    auto source = Resolve(const_cast<Asset*>(&asset), *TypeOf<Asset>().Type);
    WholeObject copy{Create(type), &type};
    // The pointer owns the copy before any value is filled in, so an exception in a later step
    // frees it.
    std::unique_ptr<Asset> result(static_cast<Asset*>(Cast(copy, TypeOf<Asset>())));
    CopyValue(copy.Object, source.Object, *type.Type);
    // This comes before the hooks, which would otherwise reach the source's parts through the
    // copied references.
    ReferToOwnParts(copy, source);
    result->SetName(asset.Name());
    RunAfterLoad(copy);
    RunEnabled(copy);
    return result;
}

}
