#include "engine/net/udp_exchange.h"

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

void UdpExchange::Send(UdpMessage message)
{
    const std::lock_guard lock(_lock);
    if (!_isClosed)
        _messages.push_back(std::move(message));
}

std::vector<UdpEvent> UdpExchange::TakeEvents()
{
    const auto now = std::chrono::steady_clock::now();
    std::vector<UdpEvent> taken = std::move(_spare);

    const std::lock_guard lock(_lock);
    for (; !_events.empty() && _events.front().ReadyAt <= now; _events.pop_front())
    {
        UdpEvent& event = taken.emplace_back(std::move(_events.front()));
        if (event.From)
            event.From->_unpolled -= SizeOf(event);
    }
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
