#include "engine/net/udp_guests.h"

#include <algorithm>

namespace Lib::Engine
{

std::vector<int> UdpGuests::Expect(const std::vector<Guid>& names, std::string watchword)
{
    _watchword = std::move(watchword);
    _owners.clear();
    for (const Guid& name : names)
        _owners[name];

    std::vector<int> leaving;
    for (const Guest& guest : _guests)
    {
        const auto owner = _owners.find(guest.Request.Name);
        if (owner == _owners.end())
            continue;
        if (!Knows(guest.Request, _watchword))
            leaving.push_back(guest.Number);
        else if (owner->second.Secret.IsZero())
            owner->second.Secret = guest.Request.Secret;
    }
    return leaving;
}

std::optional<std::vector<int>> UdpGuests::Admit(const Guest& guest, Clock::time_point now)
{
    std::vector<int> his, others; // who have the same name
    for (const Guest& present : _guests)
        if (present.Request.Name == guest.Request.Name)
            (present.Request.Secret == guest.Request.Secret ? his : others).push_back(present.Number);

    std::vector<int> leaving;
    if (const auto found = _owners.find(guest.Request.Name); found != _owners.end())
    {
        if (!Knows(guest.Request, _watchword))
            return std::nullopt;
        Owner& owner = found->second;
        if (owner.Secret.IsZero())
            owner.Secret = guest.Request.Secret;
        if (owner.Secret == guest.Request.Secret)
            leaving = std::move(others);
        else if (!others.empty() || now - owner.Left < OwnersAbsence)
            return std::nullopt;
    }
    else if (!others.empty() || !HasPlaceForStranger(guest.Address.Host))
        return std::nullopt;

    // strangers too: they may be expected later
    if (his.size() >= PlacesPerName)
        leaving.push_back(his.front());

    for (const int number : leaving)
        Leave(number, now);
    _guests.push_back(guest);
    return leaving;
}

void UdpGuests::Leave(int number, Clock::time_point now)
{
    const auto gone = std::ranges::find(_guests, number, &Guest::Number);
    if (gone == _guests.end())
        return;
    if (const auto owner = _owners.find(gone->Request.Name);
        owner != _owners.end() && owner->second.Secret == gone->Request.Secret)
        owner->second.Left = now;
    _guests.erase(gone);
}

std::optional<int> UdpGuests::Find(const UdpAddress& address) const
{
    const auto found = std::ranges::find(_guests, address, &Guest::Address);
    return found == _guests.end() ? std::nullopt : std::optional(found->Number);
}

bool UdpGuests::HasPlaceForStranger(std::uint32_t host) const
{
    std::size_t all = 0, neighbours = 0;
    for (const Guest& guest : _guests)
        if (!IsExpected(guest.Request.Name))
        {
            ++all;
            neighbours += guest.Address.Host == host;
        }
    return all < StrangersPlaces && neighbours < PlacesPerHost;
}

}
