/*
 * Builds the short type names that authors read, by recursion into the element of wrapped types,
 * and tests whether two classes share a line of descent.
 */
#include "battle/abilities/nodegraph/type_extension.h"

#include "engine/describe/class_info.h"

namespace Lib::NodeGraph
{

std::string PrettyName(const Engine::TypeInfo& type)
{
    using Engine::TypeKind;

    switch (type.Kind)
    {
    case TypeKind::Bool:
        return "bool";
    case TypeKind::Float:
        return type.Size == sizeof(float) ? "float" : "double";
    // Only a signed integer of int's size is plain "int". Others carry their width in bits:
    // unsigned with 4 bytes gives "uint32", signed with 8 gives "int64".
    case TypeKind::Integer:
        return type.Size == sizeof(int) && type.IsSigned
                   ? "int"
                   : (type.IsSigned ? "int" : "uint") + std::to_string(type.Size * 8);
    case TypeKind::String:
        return "text";
    case TypeKind::Enum:
        return type.Enum->Name;
    case TypeKind::Optional:
        return PrettyName(*type.Element) + "?";
    case TypeKind::Reference:
        return PrettyName(*type.Element);
    default:
        return type.Class ? type.Class->Name : "void";
    }
}

bool IsReallyAssignableFrom(const Engine::ClassInfo& type, const Engine::ClassInfo& otherType)
{
    return type.Is(otherType) || otherType.Is(type);
}

}
