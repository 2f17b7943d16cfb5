// The bars of the meta services, against a local meta server in this process.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/loop/application.h"
#include "importers.h"
#include "net/meta/http/response_reading.h"
#include "net/meta/protocol/inventory_api.h"
#include "start_up.h"
#include "tests/support/local_meta_server.h"
#include "tests/support/meta/meta_player.h"

#include <malloc.h>

namespace
{

using namespace Lib::Engine;
using namespace Mechanic::Meta;
using Testing::MetaPlayer;

// Measures what the meta services cost: heap growth, requests, allocations in idle frames, time
// for large inventories and notifications per change. The server, the player and the frames run in
// this process, so a measurement first lets the player settle and posted work finish. The figures
// of the first set of services and of ten sets are the baselines for those after a hundred. A
// missed bar makes the exit code 1, and configs that do not load make it 2.
struct SilentLog final : LogHandler
{
    void LogFormat(LogType, const ILogContext*, std::string_view, const std::vector<FormatArgument>&) override {}
    void LogException(const std::exception_ptr&, const ILogContext*) override {}
};

void Settle(MetaPlayer& player)
{
    // Ready services may still have calls under way, so both conditions must hold before anything
    // is counted.
    RunUntil([&] { return player.Services->IsReady() && player.IsIdle(); });
}

void ReplaceServices(MetaPlayer& player, int times)
{
    for (int i = 0; i < times; ++i)
    {
        player.StartServices();
        Settle(player);
        // The recorded lines go with each round, or they would add up in the heap figure.
        player.Host.Lines = {};
    }
}

double RequestsOfConnectionUpdate(MetaPlayer& player)
{
    player.Host.Lines.clear();
    // Services that were replaced but still listened to the tokens would each add requests here,
    // which shows as a difference from the first count.
    player.Tokens->RaiseAuthorized();
    Settle(player);
    return double(std::ranges::count_if(player.Host.Lines, [](auto& line) { return line.starts_with("request "); }));
}

double HeapKilobytes()
{
    // Work that is still posted may hold memory or be about to free it, so it gets time to finish
    // before the count.
    WaitForPostedWork(0.1);
    RunFor(0.1);
    // Counts the bytes in allocated blocks. Freed memory that the allocator keeps for later use is
    // not in it.
    return double(mallinfo2().uordblks) / 1024;
}

// The fewest of some stretches: heartbeats, the server's among them, fall into the others.
double AllocationsOfIdleFrames()
{
    std::size_t fewest = SIZE_MAX;
    for (int stretch = 0; stretch < 6; ++stretch)
    {
        // Pending work and one frame without time come before the count starts, so that their
        // allocations stay out of the stretch.
        WaitForPostedWork(0.05);
        RunFrame(0);
        const auto before = ThreadAllocationCount;
        // short ones: the server on this thread looks after its time-outs twice a second, and allocates then
        for (int frame = 0; frame < 60; ++frame)
            RunFrame(1.0 / 240);
        // 60 frames of 1/240 s make a quarter of a second, half the server's interval, so some
        // stretches can fall between its turns.
        fewest = std::min(fewest, ThreadAllocationCount - before);
    }
    return double(fewest);
}

// Services of their own, so that no record of the states is timed.
class ViewedInventory final : private Mechanic::Inventory::IInventoryHandler
{
public:
    ViewedInventory(Mechanic::Meta::Requests& requests, std::uint32_t count)
        : _metaData(requests),
          _service(requests, _metaData, {this})
    {
        // Marks the ids 1 to count as viewed, the same ids that the answers list, so each item has
        // a match among them.
        _metaData.UpdateMetaData([&](auto& metaData) {
            for (std::uint32_t id = 1; id <= count; ++id)
                metaData.ViewedContent.EntityIds.push_back(id);
        });
        // Two answers with the same ids that differ in the level alone. With a count of 2, the
        // first lists ids 1 and 2 at level 1, with a comma before the second item only.
        for (int level : {1, 2})
        {
            std::string items;
            for (std::uint32_t id = 1; id <= count; ++id)
                items += Format(R"({0}{{"id":{1},"item":"studded_cap","level":{2},"color":"red"}})", id > 1 ? "," : "",
                                id, level);
            _bodies.push_back(R"({"result":{"inventory":{"items":[)" + items + "]}}}");
        }
    }

    // each differs from the one before, which else would stay
    void Receive()
    {
        // Emptying the field shows whether the handler is called at all. The old inventory stays
        // alive in the local, so a new one cannot get its address and pass for it.
        const auto before = std::exchange(_shown, nullptr);
        // Swaps the two bodies: the first call reads level 2, the next level 1, and so on.
        std::ranges::reverse(_bodies);
        _service.HandleServerEvent(
            Lib::Net::Http::ReadResponse(std::make_shared<Calls::InventoryRequest>(), 200, _bodies.front()));
        // An answer that changed nothing would be timed as a very fast read, so it is an error.
        if (!_shown || _shown == before)
            throw InvalidOperationError("The inventory was not read.");
    }

private:
    using Inventory = std::shared_ptr<Mechanic::Inventory::Model::MetaInventory>;

    void HandleState(const Inventory& inventory) override { _shown = inventory; }
    void HandleBoxes(const Mechanic::Inventory::Model::Boxes&) override {}

    // Must stay above the service, which takes it in its constructor: members are built in the
    // order of their declaration.
    Mechanic::Profile::Impl::Client::PrivateMetaDataService _metaData;
    Mechanic::Inventory::Impl::Client::PlayerInventoryService _service;
    std::vector<std::string> _bodies;
    Inventory _shown;
};

double NotificationsOfPresenceChange(Mechanic::Meta::Requests& requests)
{
    Subject<PresenceStream::ValueType> presence;
    Mechanic::Friends::PlayerFriendsManager friends(requests, Subject<PrivateMessageStream::ValueType>(), presence);
    auto change = std::make_shared<Pushes::PresenceDiffEvent>();
    for (int i = 0; i < 1000; ++i)
    {
        // Even numbers leave and odd ones join, 500 each. The first 100 become contacts, so 50
        // friends leave and 50 join.
        const auto id = (i % 2 ? change->Joins : change->Leaves).UserIds.emplace_back(Guid::New());
        if (i < 100)
            friends.State().Value()->Contacts.emplace_back().PlayerId = id;
    }

    int count = 0;
    // Subscribed after the contacts are filled in, so that filling them is not counted.
    friends.State().Subscribe([&](auto&) { ++count; });
    presence.Push(change);
    return count;
}

double LargeInventoryAgainstSmall(Mechanic::Meta::Requests& requests)
{
    ViewedInventory small(requests, 200), large(requests, 2000);
    // Ten times the items may take up to 12 times as long. Linear work passes with some room,
    // while quadratic work would come near 100 times.
    const auto [smallTime, largeTime] = FastestCalls(100, 1, [&] { small.Receive(); }, [&] { large.Receive(); });
    return largeTime / smallTime;
}

}

int main()
{
    StartProgram(0, nullptr);
    SetStartupHooks(StartupStage::AfterFirstScene, {});
    StartGameContent("content");
    if (!LoadGameConfigs())
        return 2;
    // Set after the configs are loaded, so that messages up to then are still logged.
    EngineLog::SetHandler(std::make_shared<SilentLog>());

    LocalMetaServer server("veteran");
    // The port is known once the server exists, and the player is made after the address is set.
    MetaPlayer::UseLocalServer(server.Port());
    MetaPlayer player;
    player.StartServices();
    player.StartLogin(Guid::Parse("00000001-0000-4000-8000-000000000001"));
    Settle(player);

    const double firstRequests = RequestsOfConnectionUpdate(player);
    // The first ten sets fill what is made once and kept. The 90 after them may then change the
    // heap by 64 KB in all, about 0.7 KB a set.
    ReplaceServices(player, 10);
    const double earlyHeap = HeapKilobytes();
    ReplaceServices(player, 90);

    bool holds =
        PrintBar("heap after 100 sets of services against 10", std::abs(HeapKilobytes() - earlyHeap), 64, "KB");
    // The figure is computed before it is combined, so a missed bar does not keep the later ones
    // from being measured and printed.
    holds &= PrintBar("requests for a new token after them, more or fewer than at first",
                      std::abs(RequestsOfConnectionUpdate(player) - firstRequests), 0);
    holds &= PrintBar("allocations in 60 idle frames", AllocationsOfIdleFrames(), 0);
    holds &= PrintBar("an inventory of 2,000 viewed items against 200",
                      LargeInventoryAgainstSmall(player.Services->Requests), 12, "times");
    holds &= PrintBar("notifications of a presence change with 100 friends and 1,000 ids",
                      NotificationsOfPresenceChange(player.Services->Requests), 2);
    return holds ? 0 : 1;
}
