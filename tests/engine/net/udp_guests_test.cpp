#include "engine/net/udp_guests.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{
namespace
{

using std::chrono::seconds;
using Numbers = std::vector<int>;

const Guid Hero = Guid::New(), Stranger = Guid::New();
const Guid Phone = Guid::New(), Thief = Guid::New(), Tablet = Guid::New();

struct UdpGuestsTest : testing::Test
{
    std::optional<Numbers> Come(const Guid& name, const Guid& secret, int second, std::uint32_t host = 1)
    {
        const UdpAddress address{host, static_cast<std::uint16_t>(++Last)};
        UdpRequest request{.Name = name, .Secret = secret};
        request.Proof = MakeProof(request, Watchword);
        return Guests.Admit({Last, address, request}, UdpGuests::Clock::time_point(seconds(second)));
    }
    void Go(int number, int second) { Guests.Leave(number, UdpGuests::Clock::time_point(seconds(second))); }

    UdpGuests Guests;
    int Last = 0; // number
    std::string Watchword;
};

TEST_F(UdpGuestsTest, AnExpectedNameStaysWithTheDeviceThatBroughtItFirst)
{
    Guests.Expect({Hero}, "");
    EXPECT_EQ(Come(Hero, Phone, 100), Numbers{}); // 1
    EXPECT_EQ(Come(Hero, Thief, 100), std::nullopt);
    Go(1, 200);
    EXPECT_EQ(Come(Hero, Thief, 209), std::nullopt);
    EXPECT_EQ(Come(Hero, Tablet, 210), Numbers{}); // 4
    EXPECT_EQ(Come(Hero, Thief, 400), std::nullopt);
    EXPECT_EQ(Come(Hero, Phone, 400, 2), Numbers{4}) << "the owner comes back, from elsewhere";
    Go(6, 500);
    EXPECT_EQ(Come(Hero, Tablet, 505), std::nullopt);

    // in the next battle too, if he is there
    EXPECT_EQ(Come(Hero, Phone, 600), Numbers{}); // 8
    Guests.Expect({Hero}, "");
    Go(8, 601);
    EXPECT_EQ(Come(Hero, Thief, 602), std::nullopt);
}

TEST_F(UdpGuestsTest, AnExpectedNameIsForThoseWhoKnowTheWatchword)
{
    const Guid friendOfHis = Guid::New();
    Watchword = "guess";
    Come(Hero, Thief, 0); // 1
    Come(Stranger, Thief, 0);
    EXPECT_EQ(Come(Hero, Phone, 0), std::nullopt);
    Watchword = "moon";
    Come(friendOfHis, Tablet, 0); // 4

    EXPECT_EQ(Guests.Expect({Hero, friendOfHis}, "moon"), Numbers{1}) << "who has come before is looked at again";
    Go(1, 1);
    EXPECT_EQ(Come(Hero, Phone, 1), Numbers{}); // 5
    EXPECT_EQ(Come(friendOfHis, Thief, 1), std::nullopt);
    Watchword = "guess";
    Go(5, 2);
    EXPECT_EQ(Come(Hero, Thief, 100), std::nullopt) << "also while he is away";
    EXPECT_EQ(Come(Hero, Phone, 100), std::nullopt);
}

TEST_F(UdpGuestsTest, AnyOtherNameBelongsToADeviceWhileThatIsThere)
{
    EXPECT_EQ(Come(Stranger, Phone, 0), Numbers{});
    EXPECT_EQ(Come(Stranger, Thief, 0), std::nullopt);
    EXPECT_EQ(Come(Stranger, Phone, 0), Numbers{});
    Go(1, 1);
    Go(3, 1);
    EXPECT_EQ(Come(Stranger, Tablet, 1), Numbers{});
}

TEST_F(UdpGuestsTest, TheExpectedFindAPlaceWhateverStrangersDo)
{
    Guests.Expect({Hero}, "");
    std::size_t strangers = 0;
    for (std::uint32_t host = 0; host < 10; ++host)
        for (int i = 0; i < 40; ++i)
            strangers += Come(Guid::New(), Thief, 0, host).has_value();
    EXPECT_EQ(strangers, UdpGuests::StrangersPlaces);
    EXPECT_TRUE(Come(Hero, Phone, 0));

    // his lost connections don't keep him out, nor do they take everybody's places
    const int first = Last;
    for (int i = 1; i < 4; ++i)
        EXPECT_EQ(Come(Hero, Phone, 1), Numbers{});
    EXPECT_EQ(Come(Hero, Phone, 1), Numbers{first});
}

TEST_F(UdpGuestsTest, OneNameHasFewPlacesAlsoBeforeItIsExpected)
{
    for (int i = 1; i <= 4; ++i)
        EXPECT_EQ(Come(Hero, Phone, 0), Numbers{});
    EXPECT_EQ(Come(Hero, Phone, 0), Numbers{1});
    Guests.Expect({Hero}, "");
    EXPECT_EQ(Come(Hero, Phone, 0), Numbers{2});
}

TEST_F(UdpGuestsTest, OneAddressHasFewPlaces)
{
    std::size_t places = 0;
    for (int i = 0; i < 100; ++i)
        places += Come(Guid::New(), Thief, 0).has_value();
    EXPECT_EQ(places, UdpGuests::PlacesPerHost);
    EXPECT_TRUE(Come(Stranger, Phone, 0, 2));
}

TEST(UdpTickets, AreGoodForOneAddressAndAShortTime)
{
    const UdpTickets tickets;
    const UdpAddress home{1, 5000}, neighbour{1, 5001}, elsewhere{2, 5000};
    const UdpTickets::Clock::time_point now(seconds(1000));
    const auto ticket = tickets.For(home, now);
    EXPECT_TRUE(tickets.IsGood(ticket, home, now));
    EXPECT_TRUE(tickets.IsGood(ticket, home, now + seconds(10)));
    EXPECT_FALSE(tickets.IsGood(ticket, home, now + seconds(20)));
    EXPECT_FALSE(tickets.IsGood(ticket, neighbour, now));
    EXPECT_FALSE(tickets.IsGood(ticket, elsewhere, now));
    EXPECT_FALSE(UdpTickets().IsGood(ticket, home, now)) << "of another server";
}

}
}
