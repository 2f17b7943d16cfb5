#pragma once

#include "engine/net/udp_peer.h"

#include <atomic>
#include <chrono>
#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

namespace Lib::Engine
{

struct UdpMessage
{
    int To; // the peer's number
    std::vector<std::uint8_t> Bytes;
    DeliveryMethod Method;
};

// Whom a server expects.
struct UdpInvitation
{
    std::vector<Guid> Names;
    std::string Watchword;
};

struct UdpEvent
{
    enum class Kind
    {
        Requested,
        Connected,
        Received,
        Latency,
        Disconnected,
        Error
    };

    Kind What;
    std::shared_ptr<Peer> From = nullptr;
    int Value = 0; // delivery method, milliseconds, reason or error code
    std::vector<std::uint8_t> Bytes = {};
    std::chrono::steady_clock::time_point ReadyAt = {}; // cannot be polled before
};

// What goes between the main thread, which sends messages and takes events, and the network's side, which does the
// reverse: the thread of a manager, or the frames that stand in for a server's. Neither ever waits for the other.
class UdpExchange
{
public:
    static constexpr std::size_t MostUnpolled = 16 << 20;

    UdpExchange();
    ~UdpExchange();

    // main thread

    // The first of those that wait wakes the thread.
    void Send(UdpMessage message);

    void Expect(UdpInvitation invitation);

    // Those that waited when it was called. Given back when they are done with, they save the next call its memory.
    std::vector<UdpEvent> TakeEvents();
    void GiveBack(std::vector<UdpEvent> taken);

    void Wake() const;

    // whether the thread sleeps, because the main thread does its work
    bool IsServedByFrames() const { return _isServedByFrames; }

    // drops everything, also what comes later
    void Close();
    bool IsClosed() const { return _isClosed; }

    // the network's side

    // Readable after a Wake, until the wakes are forgotten. Forget them before taking the messages.
    int WakeFile() const { return _wakeFile; }
    void ForgetWakes() const;

    void SetServedByFrames(bool isServed) { _isServedByFrames = isServed; }

    std::vector<UdpMessage> TakeMessages();
    std::optional<UdpInvitation> TakeInvitation(); // once

    // False when the main thread has left more than MostUnpolled bytes of this peer's messages waiting.
    bool Post(UdpEvent event);

private:
    const int _wakeFile;
    std::mutex _lock;
    std::vector<UdpMessage> _messages;
    std::optional<UdpInvitation> _invitation;
    std::vector<UdpEvent> _events;
    std::vector<UdpEvent> _spare; // the main thread's
    std::atomic<bool> _isClosed = false;
    std::atomic<bool> _isServedByFrames = false;
};

}
