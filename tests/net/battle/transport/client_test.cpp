#include "net/battle/transport/client.h"

#include "net/battle/protocol/events/world_events.h"
#include "tests/net/battle/transport/battle_types.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Api
{
namespace
{

using Lib::Engine::Guid;
using Lib::Net::Payload;
using Protocol::Message::Events::NewSchemasEvent;

struct Connection final : Lib::Net::IClientConnection
{
    void Call(const Payload&, DeliveryMethod) override {}
    void Dispose() override { OnDisconnect.Raise(); }
};

struct Resource final : Lib::Net::IClientResource
{
    std::shared_ptr<Lib::Net::IClientConnection> CreateConnection(const Guid&) override
    {
        return Last = std::make_shared<Connection>();
    }

    std::shared_ptr<Connection> Last;
};

struct Watcher final : Lib::Net::IConnectionListener
{
    void HandleConnected() override {}
    void HandleDisconnected(bool isReconnectNeeded) override { Losses.push_back(isReconnectNeeded); }
    void HandleLatency(int) override {}

    std::vector<int> Losses;
};

struct Listener final : IBattleEventListener
{
    explicit Listener(std::string& heard) : Heard(heard) {}
    void HandleServerEvent(const SharedEvent&) override { Heard += 'e'; }
    void HandleConnectionUpdate() override { Heard += 'u'; }

    std::string& Heard;
};

struct ClientTest : testing::Test
{
    ClientTest() { AddBattleMessageTypes(); }

    void SendEvent()
    {
        Server->Last->OnMessage.Raise(Protocol::Global::EventEncoder().Map(std::make_shared<NewSchemasEvent>()));
    }

    std::shared_ptr<Resource> Server = std::make_shared<Resource>();
    Watcher Connections;
    Client Player{Guid::New(), Server, Connections};
    std::string Heard;
    std::optional<Listener> Ear{Heard};
    std::vector<RemoveListener> Removals;
};

// a adds the listener, r takes its last registration back, d destroys it, c connects, e sends an event
TEST_F(ClientTest, ListenersCountFromTheNextEventOn)
{
    const struct
    {
        const char *Steps, *Heard;
    } cases[] = {
        {"ae", "e"},        //
        {"ace", "e"},       // the first connect of a match comes before the first event
        {"aece", "eue"},    //
        {"aae", "ee"},      // counts twice
        {"aaeree", "eeee"}, //
        {"are", ""},        //
        {"aercee", "eu"},   // a removal too waits for the next event
        {"aedce", "e"},     // gone is gone
        {"ade", ""},
    };
    for (const auto& c : cases)
    {
        for (const char* step = c.Steps; *step; ++step)
        {
            if (*step == 'a')
                Removals.push_back(Player.AddListener(*Ear));
            else if (*step == 'r')
                Removals.back()();
            else if (*step == 'd')
                Ear.reset();
            else if (*step == 'c')
                Server->Last->OnConnect.Raise();
            else
                SendEvent();
        }
        EXPECT_EQ(Heard, c.Heard) << c.Steps;

        Ear.reset();
        Ear.emplace(Heard);
        Heard.clear();
    }
}

TEST_F(ClientTest, TellsOfTheEndOnceAndThenHearsNothing)
{
    Player.AddListener(*Ear);
    SendEvent();
    const auto old = Server->Last;
    old->Dispose();
    EXPECT_EQ(Connections.Losses, std::vector<int>{true});
    EXPECT_FALSE(Player.IsConnected());
    EXPECT_FALSE(Player.Call(nullptr, DeliveryMethod::Unreliable));
    old->OnMessage.Raise({0xC0});
    EXPECT_EQ(Heard, "e");

    Player.Disconnect(false);
    EXPECT_EQ(Connections.Losses.size(), 1u) << "nothing was connected";

    Player.Connect();
    EXPECT_NE(Server->Last, old);
    Player.Disconnect(false);
    EXPECT_EQ(Connections.Losses, (std::vector<int>{true, false}));
}

TEST_F(ClientTest, SkipsWhatItCannotRead)
{
    const RecordedLog log;
    Player.AddListener(*Ear);
    Server->Last->OnMessage.Raise({0x93, 0x02, 0xC0, 0xC0});
    EXPECT_EQ(log.Lines(),
              std::vector<std::string>{"Error: [Client]: Skipping message, because Invalid Union data was detected. "
                                       "Type:global::Api.Protocol.Message.Events.IBaseEvent"});
    SendEvent();
    EXPECT_EQ(Heard, "e");
}

// as a battle does that ends with its result
TEST_F(ClientTest, AListenerMayEndIt)
{
    struct Last final : IBattleEventListener
    {
        explicit Last(std::unique_ptr<Client>& client) : Player(client) {}
        void HandleServerEvent(const SharedEvent&) override { Player.reset(); }
        void HandleConnectionUpdate() override {}

        std::unique_ptr<Client>& Player;
    };

    auto player = std::make_unique<Client>(Guid::New(), Server, Connections);
    Last last(player);
    player->AddListener(last);
    player->AddListener(*Ear);
    SendEvent();
    EXPECT_EQ(player, nullptr);
    EXPECT_EQ(Heard, "");
}

}
}
