#include "engine/net/udp_exchange.h"

#include <algorithm>
#include <iterator>
#include <sys/eventfd.h>
#include <unistd.h>

namespace Lib::Engine
{

namespace
{

// the event itself counts too: many tiny messages need more memory than their bytes
std::size_t SizeOf(const UdpEvent& event)
{
    return event.What == UdpEvent::Kind::Received ? sizeof(UdpEvent) + event.Bytes.size() : 0;
}

}

// Without files left there is no socket either, and that is reported.
UdpExchange::UdpExchange() : _wakeFile(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) {}
UdpExchange::~UdpExchange() { close(_wakeFile); }

void UdpExchange::Wake() const { eventfd_write(_wakeFile, 1); }

void UdpExchange::ForgetWakes() const
{
    eventfd_t count;
    eventfd_read(_wakeFile, &count);
}

void UdpExchange::Send(UdpMessage message)
{
    std::unique_lock lock(_lock);
    if (_isClosed)
        return;
    _messages.push_back(std::move(message));
    const bool isFirst = _messages.size() == 1;
    lock.unlock();

    if (isFirst && !_isServedByFrames)
        Wake();
}

void UdpExchange::Expect(UdpInvitation invitation)
{
    const std::lock_guard lock(_lock);
    _invitation = std::move(invitation);
    Wake();
}

std::vector<UdpEvent> UdpExchange::TakeEvents()
{
    const auto now = std::chrono::steady_clock::now();
    std::vector<UdpEvent> taken = std::move(_spare);

    const std::lock_guard lock(_lock);
    const auto later = std::ranges::find_if(_events, [now](auto& event) { return event.ReadyAt > now; });
    std::move(_events.begin(), later, std::back_inserter(taken));
    _events.erase(_events.begin(), later);
    for (const UdpEvent& event : taken)
        if (event.From)
            event.From->_unpolled -= SizeOf(event);
    return taken;
}

void UdpExchange::GiveBack(std::vector<UdpEvent> taken)
{
    taken.clear();
    _spare = std::move(taken);
}

void UdpExchange::Close()
{
    const std::lock_guard lock(_lock);
    _isClosed = true;
    _messages.clear();
    _events.clear();
}

std::vector<UdpMessage> UdpExchange::TakeMessages()
{
    const std::lock_guard lock(_lock);
    return std::exchange(_messages, {});
}

std::optional<UdpInvitation> UdpExchange::TakeInvitation()
{
    const std::lock_guard lock(_lock);
    return std::exchange(_invitation, std::nullopt);
}

bool UdpExchange::Post(UdpEvent event)
{
    const std::lock_guard lock(_lock);
    if (_isClosed)
        return true;
    if (event.From && event.From->_unpolled + SizeOf(event) > MostUnpolled)
        return false;
    if (event.From)
        event.From->_unpolled += SizeOf(event);
    _events.push_back(std::move(event));
    return true;
}

}
