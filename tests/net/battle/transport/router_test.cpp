#include "net/battle/transport/router.h"

#include "net/battle/protocol/calls/battle_calls.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Api
{
namespace
{

using Lib::Engine::DeliveryMethod;
using Lib::Engine::Guid;
using Protocol::Message::Calls::BattleInvalidateCall;

using Notes = std::vector<std::string>;

const Guid player = Guid::Parse("00000000-0000-0000-0000-000000000001");

struct Writer final : EventWriter
{
    explicit Writer(Notes& notes) : Heard(notes) {}
    ~Writer() override { Heard.push_back("writer ends"); }
    void Send(const SharedEvent&, DeliveryMethod) override {}

    Notes& Heard;
};

struct Domain final : IRoutingDomain
{
    Domain(std::string name, bool takes, Notes& notes) : Name(std::move(name)), Takes(takes), Heard(notes) {}
    ~Domain() override { Heard.push_back(Name + " ends"); }

    bool ProcessCall(const SharedCall&) override
    {
        Heard.push_back(Name + " is asked");
        return Takes;
    }

    std::string Name;
    bool Takes;
    Notes& Heard;
};

TEST(Router, OffersACallToThePlayersDomainsInOrder)
{
    const std::string refused = "Error: [Unable to process \"00000000-0000-0000-0000-000000000001\" call "
                                "BattleInvalidateCall - Route not found!]";
    struct
    {
        bool FirstTakes, SecondTakes, HasRoute;
        Notes Asked, Log;
    } cases[] = {
        {true, true, true, {"first is asked"}, {}},
        {false, true, true, {"first is asked", "second is asked"}, {}},
        {false, false, true, {"first is asked", "second is asked"}, {refused}},
        {true, true, false, {}, {refused}},
    };
    for (const auto& c : cases)
    {
        const RecordedLog log;
        Notes notes;
        Router router({
            [&](auto&, auto&) { return std::make_unique<Domain>("first", c.FirstTakes, notes); },
            [&](auto&, auto&) { return std::make_unique<Domain>("second", c.SecondTakes, notes); },
        });
        if (c.HasRoute)
            router.AddConnection(player, std::make_shared<Writer>(notes));

        EXPECT_EQ(router.ProcessCall(player, std::make_shared<BattleInvalidateCall>()), c.Log.empty());
        EXPECT_EQ(notes, c.Asked);
        EXPECT_EQ(log.Lines(), c.Log);
    }
}

TEST(Router, EndsARouteBeforeThePlayersNextOne)
{
    Notes notes;
    bool fails = false;
    Router router({
        [&](auto&, auto&) {
            notes.push_back("build");
            return std::make_unique<Domain>("first", true, notes);
        },
        [&](auto&, auto&) {
            if (fails)
                throw Lib::Engine::InvalidOperationError("no place");
            return std::make_unique<Domain>("second", true, notes);
        },
    });
    const Notes built{"build"}, ended{"first ends", "second ends", "writer ends"};
    const auto heardDuring = [&](auto&& change) {
        notes.clear();
        change();
        return notes;
    };
    const auto add = [&] { router.AddConnection(player, std::make_shared<Writer>(notes)); };

    EXPECT_EQ(heardDuring(add), built);
    EXPECT_EQ(heardDuring(add), (Notes{"first ends", "second ends", "writer ends", "build"}));
    EXPECT_EQ(heardDuring([&] { router.RemoveConnection(player); }), ended);
    EXPECT_EQ(heardDuring([&] { router.RemoveConnection(player); }), Notes{});

    add();
    EXPECT_EQ(heardDuring([&] { router.RemoveAllConnections(); }), ended);

    fails = true;
    EXPECT_EQ(heardDuring([&] { EXPECT_THROW(add(), Lib::Engine::InvalidOperationError); }),
              (Notes{"build", "first ends", "writer ends"}));
    const RecordedLog log;
    EXPECT_FALSE(router.ProcessCall(player, nullptr)) << "half a route stayed";
}

}
}
