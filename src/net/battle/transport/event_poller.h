#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace Lib::Engine
{

class UdpManager;

}

namespace Lib::Net::GlobalUdp
{

// Lets all UDP managers of the process speak, and runs what their messages ask for.
//
// - Within one Process every notice of every connection comes before all messages: a manager raises its
//   notices when it is polled, while messages are queued and run at the end.
// - A failing callback ends nothing but itself.
// - It shares its managers, and an action shares the connection that it is for: both may be dropped by
//   their owners while they are at work.
class EventPoller
{
public:
    using Action = std::function<void()>;

    // From the next Process on. Twice is once.
    void Add(const std::shared_ptr<Engine::UdpManager>& manager);

    // at the end of the next polling
    void RemoveManager(const std::shared_ptr<Engine::UdpManager>& manager);

    // Runs it at the end of this Process, after those queued before.
    void Enqueue(Action action) { _eventQueue.push_back(std::move(action)); }

    void Process();

    // the number of the present Process
    std::uint64_t Round() const { return _round; }

private:
    using Managers = std::vector<std::shared_ptr<Engine::UdpManager>>;

    void Update();
    void RunActions();

    Managers _managersToAdd;
    Managers _managersToRemove;
    Managers _managers;
    std::vector<Action> _eventQueue;
    std::uint64_t _round = 0;
};

}
