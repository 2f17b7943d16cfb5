#pragma once

#include "engine/base/error.h"
#include "engine/describe/members.h"

#include <exception>
#include <optional>
#include <string>
#include <string_view>

namespace Lib::Basis
{

// An object whose members are reached by name: of a described class, or already resolved.
struct MemberOwner
{
    Engine::WholeObject Object;

    MemberOwner(const Engine::WholeObject& object) : Object(object) {}

    template <class T>
    MemberOwner(T& object) : Object(Engine::WholeOf(object))
    {}
};

// Reads and writes members by name, as imports of spreadsheets do. Failures are Errors; the functions that begin with
// Try give nothing, or false, instead.
struct PropertyPathUtils
{
    // the public members of the object's own class
    static constexpr auto DEFAULT_BINDING_FLAGS = Engine::Reach::Public;
    // all members, those of its bases too
    static constexpr auto INVASIVE_BINDING_FLAGS = Engine::Reach::NonPublic;

    static Engine::Member GetMemberInfo(const MemberOwner& object, std::string_view memberName,
                                        Engine::Reach flags = DEFAULT_BINDING_FLAGS);
    static std::optional<Engine::Member> TryGetMemberInfo(const MemberOwner& object, std::string_view memberName,
                                                          Engine::Reach flags = DEFAULT_BINDING_FLAGS)
    {
        return Engine::FindMember(object.Object, memberName, flags);
    }
    static bool HasWritableMember(const MemberOwner& object, std::string_view memberName,
                                  Engine::Reach flags = DEFAULT_BINDING_FLAGS)
    {
        return GetMemberInfo(object, memberName, flags).IsWritable();
    }

    static Engine::Value GetMember(const MemberOwner& object, std::string_view memberName,
                                   Engine::Reach flags = DEFAULT_BINDING_FLAGS)
    {
        return GetMemberInfo(object, memberName, flags).Read();
    }

    // A member of another type, or without a value, is an Error.
    template <class T>
    static T GetMember(const MemberOwner& object, std::string_view memberName,
                       Engine::Reach flags = DEFAULT_BINDING_FLAGS)
    {
        auto value = GetMember(object, memberName, flags);
        auto* result = value.As<T>();
        if (!result || IsNone(value))
            throw Engine::Error("GetMember result is of unexpected type: " + std::string(memberName));
        return *result;
    }

    template <class T>
    static std::optional<T> TryGetMember(const MemberOwner& object, std::string_view memberName,
                                         Engine::Reach flags = DEFAULT_BINDING_FLAGS)
    {
        try
        {
            return GetMember<T>(object, memberName, flags);
        }
        catch (const std::exception&)
        {
            return {};
        }
    }

    template <class T>
    static void SetMember(const MemberOwner& object, std::string_view memberName, const T& value,
                          Engine::Reach flags = DEFAULT_BINDING_FLAGS)
    {
        WritableMember(object, memberName, flags).Set(value);
    }

    template <class T>
    static bool TrySetMember(const MemberOwner& object, std::string_view memberName, const T& value,
                             Engine::Reach flags = DEFAULT_BINDING_FLAGS)
    {
        try
        {
            SetMember(object, memberName, value, flags);
            return true;
        }
        catch (const std::exception&)
        {
            return false;
        }
    }

private:
    // an empty reference or optional
    static bool IsNone(const Engine::Value& value);
    static Engine::Member WritableMember(const MemberOwner& object, std::string_view memberName, Engine::Reach flags);
};

}
