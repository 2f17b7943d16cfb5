#include "engine/describe/members.h"

#include "engine/base/error.h"

namespace Lib::Engine
{

namespace
{

const Field* FindRow(const ClassInfo& type, std::string_view name, Reach reach)
{
    const Field* property = nullptr;
    for (auto& field : type.Fields)
    {
        if (name != field.Name)
            continue;
        if (field.Property)
            property = &field;
        else if (!field.NonPublic || reach == Reach::NonPublic)
            return &field;
    }
    return property;
}

}

Value Member::Read() const
{
    Value value(Type());
    if (_row->Property)
        _row->Property->Get(_owner, value.Data());
    else
        CopyValue(value.Data(), Data(), Type());
    return value;
}

bool Member::Write(const Value& value) const
{
    if (value.Type() != &Type() || !IsWritable())
        return false;
    if (_row->Property)
        _row->Property->Set(_owner, value.Data());
    else
        CopyValue(Data(), value.Data(), Type());
    return true;
}

void Member::Require(const TypeInfo& type) const
{
    if (&type != &Type())
        throw CastError(std::string("The member ") + _row->Name + " has another type.");
}

void Member::RequireWritable() const
{
    if (!IsWritable())
        throw InvalidOperationError(std::string("The property ") + _row->Name + " cannot be written.");
}

std::optional<Member> FindMember(const WholeObject& object, std::string_view name, Reach reach)
{
    if (!object.Class)
        return {};
    if (auto* row = FindRow(*object.Class, name, reach))
        return Member(object.Object, *row);
    if (reach == Reach::Public)
        return {};
    for (auto& ancestor : object.Class->Ancestors)
        if (!ancestor.IsMarker)
            if (auto* row = FindRow(*ancestor.Class, name, reach))
                return Member(static_cast<char*>(object.Object) + ancestor.Offset, *row);
    return {};
}

void BoundOperation::Call(const Value& argument) const
{
    if (_row->Argument && argument.Type() != _row->Argument)
        throw CastError(std::string("The operation ") + _row->Name + " takes another argument.");
    _row->Call(_owner, argument.Data());
}

std::optional<BoundOperation> FindOperation(const WholeObject& object, std::string_view name)
{
    if (!object.Class)
        return {};
    for (auto& operation : object.Class->Operations)
        if (name == operation.Name)
            return BoundOperation(object.Object, operation);
    for (auto& ancestor : object.Class->Ancestors)
        if (!ancestor.IsMarker)
            for (auto& operation : ancestor.Class->Operations)
                if (name == operation.Name)
                    return BoundOperation(static_cast<char*>(object.Object) + ancestor.Offset, operation);
    return {};
}

}
