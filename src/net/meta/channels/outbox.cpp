#include "net/meta/channels/outbox.h"

#include "core/bus/message_pub_sub.h"

#include <algorithm>

namespace Lib::Net::Channel
{

using namespace Engine;

void Outbox::Add(Push push)
{
    if (_pushes.empty())
        _patience.After(PATIENCE, {this, &Outbox::TellOfWait});
    push.Number = ++_lastNumber;
    _pushes.push_back(std::move(push));
}

void Outbox::OnJoined(const std::string& topic)
{
    for (auto& push : _pushes)
        push.HasLeft &= push.Topic != topic;
}

void Outbox::Send(Engine::Channel& channel)
{
    if (channel.State() != ChannelState::Joined)
        return;

    const Delegate<void(int, const ChannelReply&)> end(this, &Outbox::End);
    for (auto& push : _pushes)
        if (push.Topic == channel.Topic() && !std::exchange(push.HasLeft, true))
            channel.Push(push.EventName, push.Members,
                         [end, number = push.Number](auto& reply) { end(number, reply); });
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

void Outbox::End(int number, const ChannelReply& reply)
{
    const auto push = std::ranges::find(_pushes, number, &Push::Number);
    if (push == _pushes.end())
        return;

    const auto onReply = std::move(push->OnReply);
    _pushes.erase(push);
    if (!_pushes.empty()) // the line works
        _patience.After(PATIENCE, {this, &Outbox::TellOfWait});
    if (onReply)
        onReply(reply);
}

void Outbox::TellOfWait() const
{
    if (!_pushes.empty())
        Basis::MessagePubSub::Instance().Publish<OutboxWaitsMessage>({});
}

}
