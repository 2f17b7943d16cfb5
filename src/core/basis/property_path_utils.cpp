/*
 * Looks members up by name and turns a missing or read-only one into an Error that names it.
 */
#include "core/basis/property_path_utils.h"

namespace Lib::Basis
{

using namespace Engine;

Member PropertyPathUtils::GetMemberInfo(const MemberOwner& object, std::string_view memberName, Reach flags)
{
    if (auto member = FindMember(object.Object, memberName, flags))
        return *member;
    throw Error("Can't find member " + std::string(memberName));
}

bool PropertyPathUtils::IsNone(const Value& value)
{
    auto& type = *value.Type();
    if (type.Pointer)
        return !type.Pointer->Get(value.Data());
    // Only an optional can change this count. Other types without a pointer keep the 1 and so
    // count as having a value.
    std::size_t count = 1;
    if (type.Kind == TypeKind::Optional)
        type.List->Elements(value.Data(), count);
    return count == 0;
}

Member PropertyPathUtils::WritableMember(const MemberOwner& object, std::string_view memberName, Reach flags)
{
    // Throws for an unknown name, so the check below only concerns members that exist.
    auto member = GetMemberInfo(object, memberName, flags);
    if (!member.IsWritable())
        throw Error("Property " + std::string(memberName) + " not writeable");
    return member;
}

}
