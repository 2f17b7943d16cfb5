#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <cstdint>
#include <map>
#include <mutex>
#include <random>
#include <stdexcept>
#include <thread>
#include <utility>
#include <vector>

namespace Lib::Engine
{

// A UDP socket of this machine, on any free port unless one is given.
class LocalSocket
{
public:
    explicit LocalSocket(int port = 0) : _file(socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK, 0))
    {
        const sockaddr_in own = Local(port);
        if (_file < 0 || bind(_file, reinterpret_cast<const sockaddr*>(&own), sizeof own) != 0)
        {
            close(_file);
            throw std::runtime_error("cannot open a UDP socket");
        }
    }
    LocalSocket(const LocalSocket&) = delete;
    ~LocalSocket() { close(_file); }

    static sockaddr_in Local(int port)
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<std::uint16_t>(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        return address;
    }

    int File() const { return _file; }
    int Port() const
    {
        sockaddr_in address{};
        socklen_t size = sizeof address;
        getsockname(_file, reinterpret_cast<sockaddr*>(&address), &size);
        return ntohs(address.sin_port);
    }

    void Send(const std::vector<std::uint8_t>& bytes, const sockaddr_in& to) const
    {
        sendto(_file, bytes.data(), bytes.size(), 0, reinterpret_cast<const sockaddr*>(&to), sizeof to);
    }

    // false when nothing waits
    bool Receive(std::vector<std::uint8_t>& bytes, sockaddr_in& from) const
    {
        bytes.resize(65536);
        socklen_t size = sizeof from;
        const auto count = recvfrom(_file, bytes.data(), bytes.size(), 0, reinterpret_cast<sockaddr*>(&from), &size);
        bytes.resize(count < 0 ? 0 : static_cast<std::size_t>(count));
        return count >= 0;
    }

private:
    int _file;
};

// One that the system gives to nobody by itself, before its new owner listens there.
inline int FreePort()
{
    std::random_device random;
    for (int tries = 1;; ++tries)
        try
        {
            return LocalSocket(std::uniform_int_distribution(20000, 29999)(random)).Port();
        }
        catch (const std::runtime_error&)
        {
            if (tries == 100)
                throw;
        }
}

// Stands between clients and a server of this machine and treats their datagrams as a bad network does.
// The settings may change at any time.
class Relay
{
public:
    std::atomic<int> LeastDelayMs = 0;
    std::atomic<int> MostDelayMs = 0; // later datagrams may overtake earlier ones
    std::atomic<int> LossPercent = 0;
    std::atomic<bool> IsCut = false;
    std::atomic<int> MovesAt = 0; // from this datagram on clients come from other addresses, as phones do

    explicit Relay(int serverPort)
        : _server(LocalSocket::Local(serverPort)),
          _thread([this](const std::stop_token& stop) { Run(stop); })
    {}

    int Port() const { return _front.Port(); }

    // Sends this to the server in the name of each client.
    void Forge(std::vector<std::uint8_t> datagram)
    {
        const std::lock_guard lock(_lock);
        _forged.push_back(std::move(datagram));
    }

private:
    using Clock = std::chrono::steady_clock;

    struct Datagram
    {
        const LocalSocket* Through;
        sockaddr_in To;
        std::vector<std::uint8_t> Bytes;
    };

    void Run(const std::stop_token& stop)
    {
        // Each client reaches the server from a socket of its own, and once it has moved from another.
        std::map<std::pair<int, bool>, std::pair<sockaddr_in, LocalSocket>> clients;
        int fromClients = 0;
        std::vector<std::uint8_t> bytes;
        sockaddr_in from;
        while (!stop.stop_requested())
        {
            std::vector<pollfd> files{{_front.File(), POLLIN, 0}};
            for (auto& [port, client] : clients)
                files.push_back({client.second.File(), POLLIN, 0});
            poll(files.data(), files.size(), 1);

            while (_front.Receive(bytes, from))
            {
                auto& client = clients[{from.sin_port, MovesAt > 0 && ++fromClients >= MovesAt}];
                client.first = from;
                Forward({&client.second, _server, bytes});
            }
            for (auto& [port, client] : clients)
                while (client.second.Receive(bytes, from))
                    Forward({&_front, client.first, bytes});

            {
                const std::lock_guard lock(_lock);
                for (auto& datagram : std::exchange(_forged, {}))
                    for (auto& [port, client] : clients)
                        client.second.Send(datagram, _server);
            }
            for (; !_waiting.empty() && _waiting.begin()->first <= Clock::now(); _waiting.erase(_waiting.begin()))
            {
                const Datagram& due = _waiting.begin()->second;
                due.Through->Send(due.Bytes, due.To);
            }
        }
    }

    void Forward(Datagram datagram)
    {
        if (IsCut || std::uniform_int_distribution(1, 100)(_random) <= LossPercent)
            return;
        const int least = LeastDelayMs;
        const int delay = std::uniform_int_distribution(least, std::max(least, MostDelayMs.load()))(_random);
        _waiting.emplace(Clock::now() + std::chrono::milliseconds(delay), std::move(datagram));
    }

    const LocalSocket _front;
    const sockaddr_in _server;
    std::multimap<Clock::time_point, Datagram> _waiting;
    std::minstd_rand _random{1};
    std::mutex _lock;
    std::vector<std::vector<std::uint8_t>> _forged;
    std::jthread _thread;
};

}
