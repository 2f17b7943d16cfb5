#pragma once

#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine::ECS
{

class SystemGroup;
class SystemSchedule;

namespace Detail
{

template <class T>
std::string_view SystemText()
{
    return __PRETTY_FUNCTION__;
}

template <class G>
std::unique_ptr<SystemGroup> MakeGroup()
{
    return std::make_unique<G>();
}

}

// Names a class of systems, which may still be incomplete.
class SystemType
{
public:
    template <class T>
    static SystemType Of()
    {
        return SystemType(Detail::SystemText<T>);
    }

    // without namespaces, as "UpdateStatsSystem<HealthMax>"
    std::string Name() const;

    bool operator==(const SystemType&) const = default;

private:
    using Text = std::string_view (*)();
    explicit SystemType(Text text) : _text(text) {}

    // each class has its own function
    Text _text;
};

// A class of groups, which a world can make on demand.
struct GroupType
{
    template <class G>
    static GroupType Of()
    {
        return {SystemType::Of<G>(), Detail::MakeGroup<G>, G::Declare};
    }

    SystemType Type;
    std::unique_ptr<SystemGroup> (*Make)();
    void (*Declare)(SystemSchedule& runs);
};

// Takes systems that name no group. At first the simulation group.
GroupType DefaultComponentSystemGroup();
// returns the one before
GroupType SetDefaultComponentSystemGroup(GroupType group);

enum class SystemPlace
{
    First,
    Middle,
    Last
};

// When a system runs, said in its class:
//
//     static void Declare(SystemSchedule& runs) { runs.In<EffectSystemGroup>().After<EffectSystem>(); }
//
// A derived class has its base's declaration; one of its own begins with `Base::Declare(runs)`. Systems
// named in Before and After may be incomplete types; those that are absent or in another group don't count.
class SystemSchedule
{
public:
    template <class G>
    SystemSchedule& In()
    {
        return In(GroupType::Of<G>());
    }
    template <class... T>
    SystemSchedule& Before()
    {
        return Before({SystemType::Of<T>()...});
    }
    template <class... T>
    SystemSchedule& After()
    {
        return After({SystemType::Of<T>()...});
    }

    // ahead of or behind all members of the group that say nothing like it
    SystemSchedule& First();
    SystemSchedule& Last();

    // runs also when nothing matches its queries
    SystemSchedule& Always();

    SystemSchedule& In(GroupType group);
    SystemSchedule& Before(std::initializer_list<SystemType> types);
    SystemSchedule& After(std::initializer_list<SystemType> types);

    GroupType Group() const { return _group.value_or(DefaultComponentSystemGroup()); }
    SystemPlace Place() const { return _place; }
    bool IsAlways() const { return _isAlways; }
    bool IsBefore(SystemType type) const;
    bool IsAfter(SystemType type) const;

private:
    std::optional<GroupType> _group;
    std::vector<SystemType> _before;
    std::vector<SystemType> _after;
    SystemPlace _place = SystemPlace::Middle;
    bool _isAlways = false;
};

}
