/*
 * Orders a group's members and runs them in that order. Sort first rejects pairs whose
 * declarations clash with their places, then follows the run order if it lists any member, or else
 * the members' own declarations. Both ways rest on MustPrecede and replace _members only once the
 * whole order is found, so a throw leaves the old one.
 */
#include "engine/ecs/system_group.h"

#include "engine/base/error.h"
#include "engine/ecs/command_buffer_systems.h"

#include <algorithm>
#include <map>

namespace Lib::Engine::ECS
{

namespace
{

bool MustPrecede(const System& first, const System& second)
{
    // Places compare by the order of SystemPlace's values: First, Middle, Last. Before and After
    // count only within one place, where a word from either side is enough.
    if (first.Schedule().Place() != second.Schedule().Place())
        return first.Schedule().Place() < second.Schedule().Place();
    return first.Schedule().IsBefore(second.Type()) || second.Schedule().IsAfter(first.Type());
}

// Whether one declares an order against the sections that both are in.
bool Contradict(const System& first, const System& second)
{
    return first.Schedule().Place() < second.Schedule().Place() &&
           (first.Schedule().IsAfter(second.Type()) || second.Schedule().IsBefore(first.Type()));
}

// Places members one by one, each behind all that must precede it.
class Placement
{
public:
    explicit Placement(const std::vector<System*>& members) : _members(members) {}

    std::vector<System*> Run()
    {
        for (auto* member : _members)
            Place(*member);
        return std::move(_placed);
    }

private:
    void Place(System& member)
    {
        if (std::ranges::find(_placed, &member) != _placed.end())
            return;

        auto waiting = std::ranges::find(_waiting, &member);
        // Found in the chain that leads here, so it is a circle. With A after B and B after A the
        // message lists "A, B, and again A". Members that merely lead into the circle are not
        // named.
        if (waiting != _waiting.end())
        {
            std::string names;
            for (; waiting != _waiting.end(); ++waiting)
                names += (*waiting)->Type().Name() + ", ";
            throw InvalidOperationError("These systems wait for each other: " + names + "and again " +
                                        member.Type().Name() + ".");
        }

        _waiting.push_back(&member);
        // For A, B, C with A after C the result is C, A, B: placing A places C first, and C's own
        // turn then does nothing.
        for (auto* other : _members)
            if (other != &member && MustPrecede(*other, member))
                Place(*other);
        _waiting.pop_back();
        _placed.push_back(&member);
    }

    const std::vector<System*>& _members;
    std::vector<System*> _placed;
    std::vector<System*> _waiting;
};

}

void LateSimulationSystemGroup::Declare(SystemSchedule& runs)
{
    // Last alone leaves the order among Last members open, and Before settles it for the one
    // named.
    runs.In<SimulationSystemGroup>().Last().Before<EndSimulationCommandBufferSystem>();
}

void SystemGroup::OnUpdate()
{
    // a member may add another
    for (std::size_t i = 0; i < _members.size(); ++i)
        if (!_members[i]->IsIdle())
            _members[i]->Update();
}

void SystemGroup::Sort(std::span<const SystemType> runOrder)
{
    // Takes each pair both ways round, since Contradict answers only for a first whose place is
    // the earlier one.
    for (auto* first : _members)
        for (auto* second : _members)
            if (Contradict(*first, *second))
                throw InvalidOperationError(first->Type().Name() + " and " + second->Type().Name() +
                                            " contradict each other about their order.");

    auto isListed = [&](const System* member) { return std::ranges::find(runOrder, member->Type()) != runOrder.end(); };
    if (std::ranges::any_of(_members, isListed))
        SortByTable(runOrder);
    else
        SortByDeclarations();
}

void SystemGroup::SortByTable(std::span<const SystemType> runOrder)
{
    // Keyed by the position in the table, so walking the map gives the run order.
    std::map<std::ptrdiff_t, System*> places;
    for (auto* member : _members)
    {
        auto place = std::ranges::find(runOrder, member->Type());
        if (place == runOrder.end())
            throw InvalidOperationError(member->Type().Name() + " is missing in the run order of " + Type().Name() +
                                        ".");
        places[place - runOrder.begin()] = member;
    }

    std::vector<System*> sorted;
    for (auto& [place, member] : places)
    {
        // Looks at all earlier members, since two that disagree need not be neighbours.
        for (auto* earlier : sorted)
            if (MustPrecede(*member, *earlier))
                throw InvalidOperationError("The run order has " + earlier->Type().Name() + " ahead of " +
                                            member->Type().Name() + ", which must precede it.");
        sorted.push_back(member);
    }
    _members = std::move(sorted);
}

void SystemGroup::SortByDeclarations() { _members = Placement(_members).Run(); }

}
