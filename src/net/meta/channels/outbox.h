#pragma once

#include "engine/loop/delayed_call.h"
#include "engine/net/channel.h"

#include <functional>
#include <string>
#include <vector>

namespace Lib::Net::Channel
{

// Something that the player has done waits longer than a line needs. It will follow.
struct OutboxWaitsMessage
{};

// What the player does by websocket, as a line of the chat, until the server has answered. It outlives connections,
// clients and services: with each join of its topic all that is left here leaves, also what may have got lost.
class Outbox final : public Engine::Receiver
{
public:
    static constexpr double PATIENCE = 5; // seconds of game time, which stands still while he is in another app

    // With this error a server refuses what comes too fast. It leaves again after the pause, and all behind it waits.
    static constexpr std::int32_t TOO_FAST = 429;
    static constexpr double PAUSE = 2;

    struct Push
    {
        std::string Topic, EventName;
        Engine::JsonValue Members;
        Engine::Channel::ReplyHandler OnReply;
        std::int32_t ErrorWhenDone = 0; // refuses a repetition of what the server has done already
        bool HasLeft = false;           // since the latest join
        bool IsRepeated = false;
        int Number = 0;
    };
    using Filter = std::function<bool(const Push&)>;

    void Add(Push push);

    // The channel of that topic has joined anew.
    void OnJoined(const std::string& topic);

    // Those of the channel's topic that haven't left. Before it is joined none does.
    void Send(const std::shared_ptr<Engine::Channel>& channel);

    bool Has(const std::string& topic, const Filter& isMeant) const;

    // He has thought better of it, or it turns out to be done. Whether one of them had left: the server may do it.
    bool Withdraw(const std::string& topic, const Filter& isMeant);

private:
    void End(const std::weak_ptr<Engine::Channel>& channel, int number, const Engine::ChannelReply& reply);
    void EndPause();
    void BePatient();
    void TellOfWait() const;

    std::vector<Push> _pushes; // in their order
    int _lastNumber = 0;
    Engine::DelayedCall _patience, _pause;
    std::vector<std::weak_ptr<Engine::Channel>> _pausing;
};

}
