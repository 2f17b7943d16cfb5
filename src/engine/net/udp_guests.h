#pragma once

#include "engine/net/udp_handshake.h"

#include <map>
#include <vector>

namespace Lib::Engine
{

// Who has a place at a server, and who gets one.
//
// - The expected always find a place. All others share 128 of them, and those of one address 32.
// - An expected name is for those who know the watchword. It belongs to the device that has brought it first, which may
//   come back at any time from anywhere. Another one gets it when that has been away for 10 seconds, until it is back.
// - Any other name belongs to a device while that is there.
class UdpGuests
{
public:
    using Clock = std::chrono::steady_clock;

    static constexpr std::size_t StrangersPlaces = 128;
    static constexpr std::size_t PlacesPerHost = 32;
    static constexpr std::size_t PlacesPerName = 4; // lost connections keep theirs for a while
    static constexpr auto OwnersAbsence = std::chrono::seconds(10);

    struct Guest
    {
        int Number;
        UdpAddress Address;
        UdpRequest Request;
    };

    // Instead of those before. Answers the numbers of the guests who must leave: they have come under such a name, and
    // don't know the watchword.
    std::vector<int> Expect(const std::vector<Guid>& names, std::string watchword);
    bool IsExpected(const Guid& name) const { return _owners.contains(name); }

    // The numbers of the guests who have lost their places to him; none when there is no place for him.
    std::optional<std::vector<int>> Admit(const Guest& guest, Clock::time_point now);
    void Leave(int number, Clock::time_point now);

    // the number of the guest from there
    std::optional<int> Find(const UdpAddress& address) const;

private:
    struct Owner
    {
        Guid Secret; // all zero until somebody comes
        Clock::time_point Left;
    };

    bool HasPlaceForStranger(std::uint32_t host) const;

    std::vector<Guest> _guests;    // in the order of their coming
    std::map<Guid, Owner> _owners; // of the expected names
    std::string _watchword;
};

}
