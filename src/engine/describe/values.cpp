#include "engine/describe/values.h"

#include "engine/base/error.h"
#include "engine/describe/members.h"
#include "engine/describe/type_table.h"

#include <cstring>
#include <utility>

namespace Lib::Engine
{

namespace
{

void* GetPlainPointer(const void* slot)
{
    void* object = nullptr;
    std::memcpy(&object, slot, sizeof object);
    return object;
}

void SetPlainPointer(void* slot, void* object) { std::memcpy(slot, &object, sizeof object); }

char* Bytes(void* value) { return static_cast<char*>(value); }
const char* Bytes(const void* value) { return static_cast<const char*>(value); }

// Copied and compared by its text: a class that brings one and describes no members.
bool IsTextOnly(const TypeInfo& type) { return type.Text && type.Class && type.Class->Order.empty(); }

bool IsSharedObject(const void* slot, const TypeInfo& type)
{
    return type.Kind == TypeKind::Reference || (type.Kind == TypeKind::Shared && type.Pointer->IsShared(slot));
}

void CopyList(void* to, const void* from, const TypeInfo& type)
{
    std::size_t count = 0;
    auto* source = Bytes(type.List->Elements(from, count));
    if (type.List->Resize)
        type.List->Resize(to, count);
    std::size_t room = 0;
    auto* target = Bytes(type.List->Elements(to, room));
    if (IsPlain(type.Element->Kind))
    {
        if (count > 0 && count == room)
            std::memcpy(target, source, count * type.Element->Size);
        return;
    }
    for (std::size_t i = 0; i < count && i < room; ++i)
        CopyValue(target + i * type.Element->Size, source + i * type.Element->Size, *type.Element);
}

void CopyMap(void* to, const void* from, const TypeInfo& type)
{
    type.Map->Clear(to);
    struct Copy
    {
        void* Target;
        const TypeInfo& Type;
    } copy{to, type};
    type.Map->Visit(from, &copy, [](void* context, const void* key, void* value) {
        auto& [target, mapType] = *static_cast<Copy*>(context);
        CopyValue(mapType.Map->Add(target, key), value, *mapType.Element);
    });
}

void CopyPointer(void* to, const void* from, const TypeInfo& type)
{
    auto* object = type.Pointer->Get(from);
    if (!object || type.Kind == TypeKind::Reference)
    {
        type.Pointer->Set(to, object);
        return;
    }
    if (IsSharedObject(from, type))
    {
        type.Pointer->Share(to, object);
        return;
    }
    auto whole = Pointed(from, type);
    if (!whole.Class)
        throw InvalidOperationError("An object inside a " + type.Element->Class->FullName +
                                    " member cannot be copied: its class is not described.");
    WholeObject copy{Create(*whole.Class), whole.Class};
    Point(to, type, copy);
    CopyValue(copy.Object, whole.Object, *whole.Class->Type);
}

bool EqualLists(const void* a, const void* b, const TypeInfo& type)
{
    std::size_t count = 0, other = 0;
    auto* first = Bytes(type.List->Elements(a, count));
    auto* second = Bytes(type.List->Elements(b, other));
    if (count != other)
        return false;
    // long lists of numbers at once
    if (count > 0 && IsPlain(type.Element->Kind) && type.Element->Kind != TypeKind::Value)
        return std::memcmp(first, second, count * type.Element->Size) == 0;
    for (std::size_t i = 0; i < count; ++i)
        if (!EqualValues(first + i * type.Element->Size, second + i * type.Element->Size, *type.Element))
            return false;
    return true;
}

bool EqualMaps(const void* a, const void* b, const TypeInfo& type)
{
    // by order too: it is part of what a file says
    struct Entry
    {
        const void* Key;
        const void* Value;
    };
    auto entries = [&](const void* map) {
        std::vector<Entry> list;
        type.Map->Visit(map, &list, [](void* context, const void* key, void* value) {
            static_cast<std::vector<Entry>*>(context)->push_back({key, value});
        });
        return list;
    };
    if (type.Map->Count(a) != type.Map->Count(b))
        return false;
    auto first = entries(a), second = entries(b);
    for (std::size_t i = 0; i < first.size(); ++i)
        if (!EqualValues(first[i].Key, second[i].Key, *type.Key) ||
            !EqualValues(first[i].Value, second[i].Value, *type.Element))
            return false;
    return true;
}

bool EqualPointers(const void* a, const void* b, const TypeInfo& type)
{
    if (type.Pointer->Get(a) == type.Pointer->Get(b))
        return true;
    if (!type.Pointer->Get(a) || !type.Pointer->Get(b) || IsSharedObject(a, type) || IsSharedObject(b, type))
        return false;
    auto first = Pointed(a, type), second = Pointed(b, type);
    return first.Class && first.Class == second.Class && EqualValues(first.Object, second.Object, *first.Class->Type);
}

}

const PointerOps PlainPointerOps{&GetPlainPointer, &SetPlainPointer};

void CopyValue(void* to, const void* from, const TypeInfo& type)
{
    switch (type.Kind)
    {
    case TypeKind::Bool:
    case TypeKind::Integer:
    case TypeKind::Float:
    case TypeKind::Value:
    case TypeKind::Enum:
        std::memcpy(to, from, type.Size);
        return;
    case TypeKind::String:
        *static_cast<std::string*>(to) = *static_cast<const std::string*>(from);
        return;
    case TypeKind::Class:
        if (IsTextOnly(type))
            type.Text->Read(to, type.Text->Write(from));
        for (auto& field : type.Class->Order)
            if (field.Row->Stored)
                CopyValue(Bytes(to) + field.Offset, Bytes(from) + field.Offset, *field.Row->Type);
        return;
    case TypeKind::List:
    case TypeKind::Optional:
    case TypeKind::Wrapper:
        return CopyList(to, from, type);
    case TypeKind::Map:
        return CopyMap(to, from, type);
    case TypeKind::Owned:
    case TypeKind::Reference:
    case TypeKind::Shared:
        return CopyPointer(to, from, type);
    case TypeKind::Any:
        *static_cast<Value*>(to) = *static_cast<const Value*>(from);
        return;
    case TypeKind::Unknown:
        throw InvalidOperationError("A value of a type that is not described cannot be copied.");
    }
}

bool EqualValues(const void* a, const void* b, const TypeInfo& type)
{
    switch (type.Kind)
    {
    case TypeKind::Bool:
    case TypeKind::Integer:
    case TypeKind::Float:
    case TypeKind::Enum:
        return std::memcmp(a, b, type.Size) == 0;
    case TypeKind::Value:
        // their bytes may differ in unused places
        return std::memcmp(a, b, type.Size) == 0 || type.Text->Write(a) == type.Text->Write(b);
    case TypeKind::String:
        return *static_cast<const std::string*>(a) == *static_cast<const std::string*>(b);
    case TypeKind::Class:
        if (IsTextOnly(type))
            return type.Text->Write(a) == type.Text->Write(b);
        for (auto& field : type.Class->Order)
            if (field.Row->Stored && !EqualValues(Bytes(a) + field.Offset, Bytes(b) + field.Offset, *field.Row->Type))
                return false;
        return true;
    case TypeKind::List:
    case TypeKind::Optional:
    case TypeKind::Wrapper:
        return EqualLists(a, b, type);
    case TypeKind::Map:
        return EqualMaps(a, b, type);
    case TypeKind::Owned:
    case TypeKind::Reference:
    case TypeKind::Shared:
        return EqualPointers(a, b, type);
    case TypeKind::Any:
    {
        auto &first = *static_cast<const Value*>(a), &second = *static_cast<const Value*>(b);
        return first.Type() == second.Type() &&
               (!first.HasValue() || EqualValues(first.Data(), second.Data(), *first.Type()));
    }
    case TypeKind::Unknown:
        break;
    }
    throw InvalidOperationError("Values of a type that is not described cannot be compared.");
}

Value::Value(const TypeInfo& type) : _type(&type)
{
    if (!type.Life)
        throw InvalidOperationError("A value of this type cannot be made.");
    _data = ::operator new(type.Size);
    type.Life->Construct(_data);
}

Value::Value(const Value& other)
{
    if (!other._type)
        return;
    *this = Value(*other._type);
    CopyValue(_data, other._data, *_type);
}

Value::Value(Value&& other) noexcept
    : _type(std::exchange(other._type, nullptr)),
      _data(std::exchange(other._data, nullptr))
{}

Value& Value::operator=(Value other) noexcept
{
    std::swap(_type, other._type);
    std::swap(_data, other._data);
    return *this;
}

Value::~Value()
{
    if (!_data)
        return;
    _type->Life->Destroy(_data);
    ::operator delete(_data);
}

void* Create(const ClassInfo& type)
{
    if (!type.New)
        throw InvalidOperationError("An object of class " + type.FullName + " cannot be made.");
    return type.New();
}

const void* DefaultOf(const ClassInfo& type)
{
    if (!type.Default)
        type.Default = Create(type);
    return type.Default;
}

WholeObject Resolve(void* object, const TypeInfo& declared)
{
    if (!object || !declared.Class)
        return {object, nullptr};
    if (!declared.Class->Complete)
        return {object, declared.Class};
    const std::type_info* id = nullptr;
    auto* whole = const_cast<void*>(declared.Class->Complete(object, id));
    return {whole, *id == *declared.Class->Id ? declared.Class : FindType(*id)};
}

void* Cast(const WholeObject& object, const ClassInfo& to)
{
    if (!object.Object || !object.Class)
        return nullptr;
    if (object.Class == &to)
        return object.Object;
    for (auto& ancestor : object.Class->Ancestors)
        if (ancestor.Class == &to)
            return ancestor.IsMarker ? nullptr : Bytes(object.Object) + ancestor.Offset;
    return nullptr;
}

namespace
{

// The part of the object that the member's pointer names; false for an object of a wrong class.
bool FindPart(const TypeInfo& type, const WholeObject& object, void*& part)
{
    if (!object.Object)
        return true;
    auto* target = (type.Pointer->Target ? type.Pointer->Target : type.Element)->Class;
    part = target ? Cast(object, *target) : nullptr;
    return part && Cast(object, *type.Element->Class);
}

}

WholeObject Pointed(const void* slot, const TypeInfo& type)
{
    return Resolve(type.Pointer->Get(slot), type.Pointer->Target ? *type.Pointer->Target : *type.Element);
}

bool Point(void* slot, const TypeInfo& type, const WholeObject& object)
{
    void* part = nullptr;
    if (!FindPart(type, object, part))
        return false;
    type.Pointer->Set(slot, part);
    return true;
}

bool Refer(void* slot, const TypeInfo& type, const WholeObject& object)
{
    void* part = nullptr;
    if (!FindPart(type, object, part))
        return false;
    (type.Kind == TypeKind::Shared && part ? type.Pointer->Share : type.Pointer->Set)(slot, part);
    return true;
}

// Calls `visit` with each text and each reference to a shared object, and with the member that has it.
template <class Visit>
static void VisitInside(void* value, const TypeInfo& type, const Field* member, const Visit& visit)
{
    std::size_t count = 0;
    switch (type.Kind)
    {
    case TypeKind::String:
    case TypeKind::Reference:
        return visit(value, type, member);
    case TypeKind::Shared:
        if (type.Pointer->Get(value) && type.Pointer->IsShared(value))
            return visit(value, type, member);
        [[fallthrough]];
    case TypeKind::Owned:
        if (auto whole = Pointed(value, type); whole.Object && whole.Class)
            VisitInside(whole.Object, *whole.Class->Type, member, visit);
        return;
    case TypeKind::Class:
        for (auto& field : type.Class->Order)
            VisitInside(Bytes(value) + field.Offset, *field.Row->Type, field.Row, visit);
        return;
    case TypeKind::List:
    case TypeKind::Optional:
    case TypeKind::Wrapper:
        if (IsPlain(type.Element->Kind))
            return;
        for (auto* at = Bytes(type.List->Elements(value, count)); count; --count, at += type.Element->Size)
            VisitInside(at, *type.Element, member, visit);
        return;
    case TypeKind::Map:
    {
        auto visitElement = [&](void* element) { VisitInside(element, *type.Element, member, visit); };
        type.Map->Visit(value, &visitElement, [](void* call, const void*, void* element) {
            (*static_cast<decltype(visitElement)*>(call))(element);
        });
        return;
    }
    case TypeKind::Any:
        if (auto& any = *static_cast<Value*>(value); any.HasValue())
            VisitInside(any.Data(), *any.Type(), member, visit);
        return;
    default:
        return;
    }
}

void VisitReferences(void* value, const TypeInfo& type, const ReferenceVisitor& visit)
{
    VisitInside(value, type, nullptr, [&](void* place, auto& found, auto*) {
        if (found.Kind != TypeKind::String)
            visit(place, found);
    });
}

void VisitTexts(const WholeObject& object, const TextVisitor& visit)
{
    VisitInside(object.Object, *object.Class->Type, nullptr, [&](void* place, auto& found, auto* member) {
        if (found.Kind == TypeKind::String)
            visit(*static_cast<const std::string*>(place), *member);
    });
}

}
