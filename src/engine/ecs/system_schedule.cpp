/*
 * Collects what a system's class declares about when it runs, and turns types into readable names.
 * The setters return the schedule so that calls chain: a later First, Last or In replaces the
 * earlier choice, while Before and After add to their lists.
 */
#include "engine/ecs/system_schedule.h"

#include "engine/ecs/system_group.h"

#include <algorithm>
#include <cctype>

namespace Lib::Engine::ECS
{

namespace
{

GroupType& DefaultGroup()
{
    static auto group = GroupType::Of<SimulationSystemGroup>();
    return group;
}

}

std::string SystemType::Name() const
{
    std::string text(_text());
    text = text.substr(text.find("T = ") + 4);
    text.resize(text.rfind(']'));
    // Must go before the loop below, where its brackets and space would count as ends of words and
    // keep it in the name.
    constexpr std::string_view unnamed = "(anonymous namespace)::";
    for (auto place = text.find(unnamed); place != text.npos; place = text.find(unnamed))
        text.erase(place, unnamed.size());

    // keeps the last part of each qualified name
    std::string name;
    // Length of name up to the current word; a colon cuts back to it. "A::Stats<B::Max>" grows to
    // "A", is cut to "", grows to "Stats<", where word becomes 6, then "Stats<B" is cut to
    // "Stats<" and ends as "Stats<Max>".
    std::size_t word = 0;
    for (char character : text)
    {
        if (character == ':')
        {
            name.resize(word);
            continue;
        }
        name += character;
        if (character != '_' && !std::isalnum(static_cast<unsigned char>(character)))
            word = name.size();
    }
    return name;
}

GroupType DefaultComponentSystemGroup() { return DefaultGroup(); }
GroupType SetDefaultComponentSystemGroup(GroupType group) { return std::exchange(DefaultGroup(), group); }

SystemSchedule& SystemSchedule::First()
{
    _place = SystemPlace::First;
    return *this;
}

SystemSchedule& SystemSchedule::Last()
{
    _place = SystemPlace::Last;
    return *this;
}

SystemSchedule& SystemSchedule::Always()
{
    _isAlways = true;
    return *this;
}

SystemSchedule& SystemSchedule::In(GroupType group)
{
    _group = group;
    return *this;
}

SystemSchedule& SystemSchedule::Before(std::initializer_list<SystemType> types)
{
    _before.insert(_before.end(), types);
    return *this;
}

SystemSchedule& SystemSchedule::After(std::initializer_list<SystemType> types)
{
    _after.insert(_after.end(), types);
    return *this;
}

bool SystemSchedule::IsBefore(SystemType type) const { return std::ranges::find(_before, type) != _before.end(); }
bool SystemSchedule::IsAfter(SystemType type) const { return std::ranges::find(_after, type) != _after.end(); }

}
