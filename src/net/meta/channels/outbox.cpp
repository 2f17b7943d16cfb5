#include "net/meta/channels/outbox.h"

#include "net/meta/channels/channel_ext.h"

#include <algorithm>

namespace Lib::Net::Channel
{

using namespace Engine;

void Outbox::Add(Push push)
{
    if (_pushes.empty())
        BePatient();
    push.Number = ++_lastNumber;
    _pushes.push_back(std::move(push));
}

void Outbox::OnJoined(const std::string& topic)
{
    BePatient();
    for (auto& push : _pushes)
        if (push.Topic == topic && std::exchange(push.HasLeft, false))
            push.IsRepeated = true;
}

void Outbox::Send(const std::shared_ptr<Engine::Channel>& channel)
{
    const auto isPausing = [&](auto& other) { return other.lock() == channel; };
    if (channel->State() != ChannelState::Joined || std::ranges::any_of(_pausing, isPausing))
        return;

    const Delegate<void(const std::weak_ptr<Engine::Channel>&, int, const ChannelReply&)> end(this, &Outbox::End);
    for (auto& push : _pushes)
        if (push.Topic == channel->Topic() && !std::exchange(push.HasLeft, true))
            channel->Push(
                push.EventName, push.Members,
                [end, from = std::weak_ptr(channel), number = push.Number](auto& reply) { end(from, number, reply); });
}

bool Outbox::Has(const std::string& topic, const Filter& isMeant) const
{
    return std::ranges::any_of(_pushes, [&](auto& push) { return push.Topic == topic && isMeant(push); });
}

bool Outbox::Withdraw(const std::string& topic, const Filter& isMeant)
{
    const bool hasLeft = Has(topic, [&](auto& push) { return push.HasLeft && isMeant(push); });
    std::erase_if(_pushes, [&](auto& push) { return push.Topic == topic && isMeant(push); });
    return hasLeft;
}

void Outbox::End(const std::weak_ptr<Engine::Channel>& channel, int number, const ChannelReply& reply)
{
    const auto push = std::ranges::find(_pushes, number, &Push::Number);
    if (push == _pushes.end())
        return;

    BePatient();
    const auto error = ChannelExt::ErrorIn(reply.Response);
    if (error == TOO_FAST)
    {
        push->HasLeft = false;
        _pausing.push_back(channel);
        return _pause.After(PAUSE, {this, &Outbox::EndPause});
    }

    const bool wasDone = push->IsRepeated && error != 0 && error == push->ErrorWhenDone;
    const auto onReply = std::move(push->OnReply);
    _pushes.erase(push);
    if (onReply && !wasDone)
        onReply(reply);
}

void Outbox::EndPause()
{
    for (auto& pausing : std::exchange(_pausing, {}))
        if (const auto channel = pausing.lock())
            Send(channel);
}

// Anew with each answer: then the line works, though it may be slow.
void Outbox::BePatient() { _patience.After(PATIENCE, {this, &Outbox::TellOfWait}); }

void Outbox::TellOfWait() const
{
    if (!_pushes.empty())
        Basis::MessagePubSub::Instance().Publish<OutboxWaitsMessage>({});
}

}
