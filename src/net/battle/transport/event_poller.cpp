#include "net/battle/transport/event_poller.h"

#include "engine/loop/guard.h"
#include "engine/net/udp_manager.h"

#include <algorithm>

namespace Lib::Net::GlobalUdp
{

namespace
{

void AddOnce(auto& managers, const auto& manager)
{
    if (std::ranges::find(managers, manager) == managers.end())
        managers.push_back(manager);
}

}

void EventPoller::Add(const std::shared_ptr<Engine::UdpManager>& manager) { AddOnce(_managersToAdd, manager); }

void EventPoller::RemoveManager(const std::shared_ptr<Engine::UdpManager>& manager)
{
    AddOnce(_managersToRemove, manager);
}

void EventPoller::Process()
{
    ++_round;
    Update();
    RunActions();
    for (const auto& manager : _managers)
        manager->Flush();
}

void EventPoller::Update()
{
    for (const auto& manager : _managersToAdd)
        AddOnce(_managers, manager);
    _managersToAdd.clear();

    for (const auto& manager : _managers)
        Engine::Guard(nullptr, [&] { manager->Poll(); });

    for (const auto& manager : _managersToRemove)
    {
        std::erase(_managers, manager);
        std::erase(_managersToAdd, manager); // it came and went during this polling
    }
    _managersToRemove.clear();
}

void EventPoller::RunActions()
{
    // actions may queue further ones
    for (std::size_t i = 0; i < _eventQueue.size(); ++i)
        Engine::Guard(nullptr, [action = std::move(_eventQueue[i])] { action(); });
    _eventQueue.clear();
}

}
