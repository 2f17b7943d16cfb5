#include "net/battle/transport/event_poller.h"

#include "engine/net/udp_manager.h"
#include "net/battle/transport/battle_frame.h"
#include "tests/support/relay.h"

#include <gtest/gtest.h>

namespace Lib::Net::GlobalUdp
{

// A lost client connects again, and his battle ends before the next polling.
TEST(EventPoller, KeepsNoManagerThatCameAndWentDuringAPolling)
{
    using Engine::UdpManager;
    const auto makeManager = [] { return std::make_shared<UdpManager>(MakeUdpSettings()); };
    EventPoller poller;
    bool hasCome = false;
    std::weak_ptr<UdpManager> shortLived;

    const auto server = makeManager();
    const int port = Engine::FreePort();
    server->Listen(port);
    server->ConnectionRequested.Add([&](auto&) {
        const auto manager = makeManager();
        poller.Add(manager);
        poller.RemoveManager(manager);
        shortLived = manager;
        hasCome = true;
    });
    poller.Add(server);
    UdpManager client(MakeUdpSettings());
    client.Connect("127.0.0.1", port);

    const auto limit = std::chrono::steady_clock::now() + std::chrono::minutes(2);
    while (!hasCome && std::chrono::steady_clock::now() < limit)
        poller.Process();
    EXPECT_TRUE(hasCome);
    poller.Process();
    EXPECT_TRUE(shortLived.expired());
}

}
