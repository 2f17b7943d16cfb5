#include "engine/assets/inner_path.h"

#include "engine/assets/value_reader.h"
#include "engine/assets/value_writer.h"
#include "engine/base/text.h"

namespace Lib::Engine
{

namespace
{

struct TypedValue
{
    void* Data = nullptr;
    const TypeInfo* Type = nullptr;
};

std::string KeyText(const void* key, const TypeInfo& type)
{
    auto json = ValueWriter(Defaults::Write).Write(key, type);
    return json.AsText() ? *json.AsText() : WriteJson(json, JsonLayout::Compact);
}

// Calls `visit(name, value)` for each part of a value that a path can name, until it answers true.
template <class Visit>
bool VisitParts(TypedValue value, Visit visit)
{
    auto& type = *value.Type;
    std::size_t count = 0;
    switch (type.Kind)
    {
    case TypeKind::Class:
        for (auto& field : type.Class->Order)
            if (field.Row->Stored && visit(std::string(field.Row->FileName()),
                                           TypedValue{static_cast<char*>(value.Data) + field.Offset, field.Row->Type}))
                return true;
        return false;
    case TypeKind::List:
    {
        auto* at = static_cast<char*>(type.List->Elements(value.Data, count));
        for (std::size_t i = 0; i < count; ++i)
            if (visit(std::to_string(i), TypedValue{at + i * type.Element->Size, type.Element}))
                return true;
        return false;
    }
    case TypeKind::Map:
    {
        struct Context
        {
            const TypeInfo& Type;
            Visit& Visitor;
            bool IsFound;
        } context{type, visit, false};
        type.Map->Visit(value.Data, &context, [](void* at, const void* key, void* element) {
            auto& [mapType, visitor, isFound] = *static_cast<Context*>(at);
            isFound = isFound || visitor(KeyText(key, *mapType.Key), TypedValue{element, mapType.Element});
        });
        return context.IsFound;
    }
    default:
        return false;
    }
}

// Steps through what has no name in a path: optionals, wrappers and pointers to inline objects. Answers no
// value where it is empty, or names a shared object.
TypedValue Opened(TypedValue value)
{
    while (value.Data)
    {
        auto& type = *value.Type;
        std::size_t count = 0;
        if (type.Kind == TypeKind::Optional || type.Kind == TypeKind::Wrapper)
        {
            auto* element = type.List->Elements(value.Data, count);
            value = {count ? element : nullptr, type.Element};
        }
        else if (type.Kind == TypeKind::Owned || (type.Kind == TypeKind::Shared && !type.Pointer->IsShared(value.Data)))
        {
            auto object = Pointed(value.Data, type);
            value = object.Class ? TypedValue{object.Object, object.Class->Type} : TypedValue();
        }
        else
        {
            return value;
        }
    }
    return {};
}

bool FindPath(TypedValue value, const void* object, std::string& path)
{
    value = Opened(value);
    if (!value.Data)
        return false;
    if (value.Data == object && value.Type->Kind == TypeKind::Class)
        return true;
    return VisitParts(value, [&](const std::string& name, TypedValue part) {
        const auto length = path.size();
        path += (path.empty() ? "" : "/") + name;
        if (FindPath(part, object, path))
            return true;
        path.resize(length);
        return false;
    });
}

}

WholeObject FindInside(const WholeObject& asset, std::string_view path)
{
    TypedValue value{asset.Object, asset.Class->Type};
    for (auto name : Split(path, '/'))
    {
        TypedValue next;
        VisitParts(value, [&](const std::string& part, TypedValue found) {
            if (part == name)
                next = Opened(found);
            return part == name;
        });
        if (!next.Data)
            return {};
        value = next;
    }
    return value.Type->Kind == TypeKind::Class ? WholeObject{value.Data, value.Type->Class} : WholeObject();
}

std::optional<std::string> FindPathInside(const WholeObject& asset, const void* object)
{
    std::string path;
    if (FindPath({asset.Object, asset.Class->Type}, object, path))
        return path;
    return {};
}

}
