#include "engine/net/udp_host.h"

#include "engine/base/error.h"
#include "engine/net/datagram_filter.h"
#include "engine/net/udp_exchange.h"

#include <enet/enet.h>
#include <fmt/format.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <future>
#include <map>
#include <optional>
#include <poll.h>
#include <random>
#include <system_error>
#include <thread>

// ENet does the work. What it doesn't do by itself is added here:
//
// - Each delivery method has a channel of its own, so that none waits for another. Sequenced messages
//   carry their own number, because ENet's way sends some of them reliably.
// - ENet drops unreliable messages when the delay grows, unless told not to.
// - It notices a silent peer after 3 to 4 s and gives up connecting after 31 s: our clock ends both.
// - A filter sees each datagram first. It checks the connection key and refuses what would bind memory.

// ENet would take the wall clock, whose steps cut or stall connections. The shared library calls this
// function instead of its own.
extern "C" enet_uint32 enet_time_get()
{
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    return static_cast<enet_uint32>(std::chrono::duration_cast<std::chrono::milliseconds>(now).count());
}

namespace Lib::Engine
{

namespace
{

using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;

constexpr std::size_t MostPlayers = 256;
constexpr std::size_t Channels = 4;
constexpr std::uint32_t LargestDatagram = 1200; // passes tunnels and mobile networks
constexpr std::size_t MostWaitingBytes = 1 << 20;
constexpr enet_uint32 Farewell = 1; // tells a peer that we end the connection; ENet itself gives 0

struct Link
{
    std::shared_ptr<Peer> Owner;
    ENetPeer* Slot = nullptr; // none while the server's address is looked up
    bool IsConnected = false;
    Clock::time_point LastHeard; // until the connection stands, when it was asked for
    Clock::time_point NextLatency = {};
    std::optional<std::uint16_t> NewestSequenced = {};
    std::vector<UdpMessage> Waiting = {}; // for the connection
};

std::string TextOf(const ENetAddress& address)
{
    char host[64] = "";
    enet_address_get_host_ip(&address, host, sizeof host);
    return fmt::format("{}:{}", host, address.port);
}

// A look-up can take many seconds: it has a thread that nobody waits for.
std::future<std::optional<enet_uint32>> LookUp(std::string name)
{
    std::packaged_task<std::optional<enet_uint32>()> task([name = std::move(name)]() -> std::optional<enet_uint32> {
        ENetAddress address{};
        if (enet_address_set_host(&address, name.c_str()) != 0)
            return std::nullopt;
        return address.host;
    });
    auto result = task.get_future();
    std::thread(std::move(task)).detach();
    return result;
}

using HostPointer = std::unique_ptr<ENetHost, decltype(&enet_host_destroy)>;

// Without a local address any free port. None when the system refuses; errno tells why.
HostPointer OpenHost(const ENetAddress* local, std::size_t slots)
{
    static const bool isReady = enet_initialize() == 0;
    HostPointer host(isReady ? enet_host_create(local, slots, Channels, 0, 0) : nullptr, enet_host_destroy);
    if (!host)
        return host;

    host->maximumPacketSize = Peer::LongestReliable;
    host->maximumWaitingData = MostWaitingBytes;
    host->mtu = LargestDatagram;
    for (ENetPeer& slot : std::span(host->peers, slots))
        slot.mtu = LargestDatagram;
    return host;
}

milliseconds AttemptTime(const UdpSettings& settings)
{
    return milliseconds(settings.Attempts * settings.AttemptDelayMs);
}

std::uint32_t KeyNumber(const UdpSettings& settings)
{
    std::uint32_t number = 0;
    for (const char c : settings.Key)
        number = number << 8 | static_cast<std::uint8_t>(c);
    return number;
}

// All calls of ENet are made on its thread, apart from opening and closing the host.
class EnetHost final : public UdpHost
{
public:
    EnetHost(HostPointer host, const UdpSettings& settings, std::shared_ptr<UdpExchange> exchange)
        : _settings(settings),
          _exchange(std::move(exchange)),
          _host(std::move(host)),
          _freeUntil(_host->peerCount)
    {
        _host->intercept = &Intercept;
        LookAfterSlots(Clock::now());
    }

    void Listen()
    {
        _acceptedKey = KeyNumber(_settings);
        Start();
    }

    void Connect(const std::shared_ptr<Peer>& server, std::string address, int port)
    {
        _links[server->Number()] = {.Owner = server, .LastHeard = Clock::now()};
        _serverAddress = LookUp(std::move(address));
        _serverPort = static_cast<enet_uint16>(port);
        Start();
    }

    int Port() const override { return _host->address.port; }

private:
    void Start()
    {
        _thread = std::jthread([this](const std::stop_token& stop) {
            _served = this;
            const std::stop_callback wake(stop, [&] { _exchange->Wake(); });
            while (!stop.stop_requested())
            {
                CallServer();
                SendMessages();
                const bool isDone = Service();
                LookAfterPeers();
                if (isDone)
                    Sleep();
            }
            SayFarewell();
        });
    }

    // until a datagram comes, the main thread sends, or there is something to look after
    void Sleep()
    {
        pollfd sources[] = {{.fd = _host->socket, .events = POLLIN, .revents = 0},
                            {.fd = _exchange->WakeFile(), .events = POLLIN, .revents = 0}};
        poll(sources, std::size(sources), static_cast<int>(LongestSleep().count()));
        if (sources[1].revents == 0)
            return;
        std::this_thread::sleep_for(milliseconds(_settings.UpdateMs));
        _exchange->ForgetWakes();
    }

    // ENet repeats what is lost only when it is called. Pings and time-outs can wait longer.
    milliseconds LongestSleep() const
    {
        const bool isAwaitingAnswer = std::ranges::any_of(_links, [](auto& entry) {
            const Link& link = entry.second;
            return !link.IsConnected || !enet_list_empty(&link.Slot->sentReliableCommands);
        });
        if (_serverAddress.valid())
            return milliseconds(1);
        return milliseconds(isAwaitingAnswer ? 10 : _links.empty() ? 1000 : 25);
    }

    // as soon as its address is known
    void CallServer()
    {
        if (!_serverAddress.valid() || _serverAddress.wait_for(milliseconds(0)) != std::future_status::ready)
            return;
        // an unknown name ends like a silent server, when the time is up
        const auto found = _serverAddress.get();
        if (!found || _links.empty())
            return;

        const ENetAddress address{.host = *found, .port = _serverPort};
        if (ENetPeer* slot = enet_host_connect(_host.get(), &address, Channels, KeyNumber(_settings)))
            Join(_links.begin()->second, *slot);
    }

    void SendMessages()
    {
        for (UdpMessage& message : _exchange->TakeMessages())
        {
            const auto found = _links.find(message.To);
            if (found == _links.end())
                continue;
            if (found->second.IsConnected)
                Send(found->second, message);
            else if (IsReliable(message.Method))
                found->second.Waiting.push_back(std::move(message));
        }
    }

    static void Send(const Link& link, const UdpMessage& message)
    {
        const auto flag = IsReliable(message.Method) ? ENET_PACKET_FLAG_RELIABLE : ENET_PACKET_FLAG_UNSEQUENCED;
        ENetPacket* packet = enet_packet_create(message.Bytes.data(), message.Bytes.size(), flag);
        // refused when the connection has just ended, or when the peer has opened fewer channels than ours do
        if (packet && enet_peer_send(link.Slot, static_cast<enet_uint8>(message.Method), packet) < 0)
            enet_packet_destroy(packet);
    }

    // False when ENet may have more to do at once: it stops at every change of a connection.
    bool Service()
    {
        ENetEvent event;
        errno = 0;
        int result = enet_host_service(_host.get(), &event, 0);
        if (result < 0)
            Report(errno);

        bool isDone = true;
        for (; result > 0; result = enet_host_check_events(_host.get(), &event))
        {
            isDone &= event.type == ENET_EVENT_TYPE_RECEIVE;
            Handle(event);
        }
        return isDone;
    }

    void Report(int error)
    {
        // no fault of the network: 0 is a stray datagram that is too long, EPERM a firewall's refusal
        if (error == 0 || error == EAGAIN || error == EINTR || error == EPERM)
            return;

        // it may come back at once for a long time
        std::this_thread::sleep_for(milliseconds(_settings.UpdateMs));

        const SocketError code = SocketErrorOf(error);
        const auto now = Clock::now();
        const bool isConnected = std::ranges::any_of(_links, [](auto& link) { return link.second.IsConnected; });
        if (!isConnected || now < _silentUntil[code])
            return;
        _silentUntil[code] = now + milliseconds(500);
        Post({.What = UdpEvent::Kind::Error, .Value = static_cast<int>(code)});
    }

    void Handle(const ENetEvent& event)
    {
        auto* link = static_cast<Link*>(event.peer->data);
        if (event.type == ENET_EVENT_TYPE_CONNECT)
            Welcome(link ? *link : AddPlayer(*event.peer));
        else if (event.type == ENET_EVENT_TYPE_RECEIVE)
            Receive(link, event);
        else if (event.type == ENET_EVENT_TYPE_DISCONNECT && link)
            End(*link, event.data != 0     ? DisconnectReason::ClosedByPeer
                       : link->IsConnected ? DisconnectReason::TimedOut
                                           : DisconnectReason::ConnectFailed);
    }

    Link& AddPlayer(ENetPeer& slot)
    {
        const int number = _nextNumber++;
        Link& link = _links[number];
        link.Owner = std::make_shared<Peer>(number, TextOf(slot.address), _exchange);
        Join(link, slot);
        Post({.What = UdpEvent::Kind::Requested, .From = link.Owner});
        return link;
    }

    static void Join(Link& link, ENetPeer& slot)
    {
        link.Slot = &slot;
        slot.data = &link;
    }

    void Welcome(Link& link)
    {
        link.IsConnected = true;
        link.LastHeard = Clock::now();
        link.NextLatency = link.LastHeard + milliseconds(_settings.PingMs);

        enet_peer_ping_interval(link.Slot, static_cast<enet_uint32>(_settings.PingMs));
        enet_peer_throttle_configure(link.Slot, 5000, 2, 0); // never drop unreliable messages
        enet_peer_timeout(link.Slot, 32, 10000, 10000);      // for a peer that talks but acknowledges nothing

        Post({.What = UdpEvent::Kind::Connected, .From = link.Owner});
        for (const UdpMessage& message : std::exchange(link.Waiting, {}))
            Send(link, message);
    }

    void Receive(Link* link, const ENetEvent& event)
    {
        const std::unique_ptr<ENetPacket, decltype(&enet_packet_destroy)> packet(event.packet, enet_packet_destroy);
        std::span<const std::uint8_t> content(packet->data, packet->dataLength);
        const auto method = static_cast<DeliveryMethod>(event.channelID);
        if (!link)
            return;

        if (method == DeliveryMethod::Sequenced)
        {
            if (content.size() < 2)
                return;
            const auto number = static_cast<std::uint16_t>(content[0] | content[1] << 8);
            if (link->NewestSequenced && static_cast<std::int16_t>(number - *link->NewestSequenced) <= 0)
                return;
            link->NewestSequenced = number;
            content = content.subspan(2);
        }

        if (Post({.What = UdpEvent::Kind::Received,
                  .From = link->Owner,
                  .Value = event.channelID,
                  .Bytes = {content.begin(), content.end()}}))
            return;
        enet_peer_disconnect_now(link->Slot, Farewell);
        End(*link, DisconnectReason::Overflow);
    }

    void LookAfterPeers()
    {
        const auto now = Clock::now();
        if (now < _nextLook)
            return;
        _nextLook = now + milliseconds(10);

        for (auto next = _links.begin(); next != _links.end();)
        {
            Link& link = next++->second; // it may end here
            const auto silence = now - link.LastHeard;
            if (!link.IsConnected && silence >= AttemptTime(_settings))
                End(link, DisconnectReason::ConnectFailed);
            else if (link.IsConnected && silence >= milliseconds(_settings.TimeoutMs))
                End(link, DisconnectReason::TimedOut);
            else if (link.IsConnected && now >= link.NextLatency)
                ReportLatency(link, now);
        }
        LookAfterSlots(now);
    }

    void ReportLatency(Link& link, Clock::time_point now)
    {
        const milliseconds period(_settings.PingMs);
        link.NextLatency += period;
        if (now - link.LastHeard < period)
            Post({.What = UdpEvent::Kind::Latency,
                  .From = link.Owner,
                  .Value = std::max(1, static_cast<int>(link.Slot->roundTripTime))});
    }

    // Slots without a link are free, or a player has asked and not yet answered our answer.
    void LookAfterSlots(Clock::time_point now)
    {
        for (std::size_t i = 0; i < _host->peerCount; ++i)
        {
            ENetPeer& slot = _host->peers[i];
            if (slot.data)
            {
                // the next player may ask for it before the next look
                _freeUntil[i] = now;
                continue;
            }
            if (slot.state != ENET_PEER_STATE_DISCONNECTED && now - _freeUntil[i] < AttemptTime(_settings))
                continue;
            if (slot.state != ENET_PEER_STATE_DISCONNECTED)
                enet_peer_reset(&slot);
            _freeUntil[i] = now;
            // ENet repeats a request after this time, then after twice as long and so on: 5 times within 1.9 s
            slot.roundTripTime = static_cast<enet_uint32>(_settings.AttemptDelayMs / 4);
        }
    }

    void End(Link& link, DisconnectReason reason)
    {
        if (link.Slot)
        {
            link.Slot->data = nullptr;
            enet_peer_reset(link.Slot);
        }
        Post({.What = UdpEvent::Kind::Disconnected, .From = link.Owner, .Value = static_cast<int>(reason)});
        _links.erase(link.Owner->Number());
    }

    bool Post(UdpEvent event)
    {
        if (_settings.SimulateLatency)
        {
            const int delay = std::uniform_int_distribution(50, 65)(_random);
            _lastReady = std::max(_lastReady, Clock::now() + milliseconds(delay));
            event.ReadyAt = _lastReady;
            if (event.What == UdpEvent::Kind::Latency)
                event.Value += delay;
        }
        return _exchange->Post(std::move(event));
    }

    // ENet asks about each datagram before it reads it; 1 drops it.
    static int Intercept(ENetHost* host, ENetEvent*)
    {
        EnetHost& self = *_served;
        const std::span<const std::uint8_t> datagram(host->receivedData, host->receivedDataLength);
        if (self._settings.SimulateLoss && std::uniform_int_distribution(1, 100)(self._random) <= 5)
            return 1;
        if (!IsAcceptableDatagram(datagram, self._acceptedKey))
            return 1;

        const std::size_t slot = SlotOfDatagram(datagram);
        if (slot >= host->peerCount)
            return 0;
        const ENetPeer& sender = host->peers[slot];
        auto* link = static_cast<Link*>(sender.data);
        if (link && link->IsConnected && sender.address.host == host->receivedAddress.host &&
            sender.address.port == host->receivedAddress.port)
            link->LastHeard = Clock::now();
        return 0;
    }

    void SayFarewell()
    {
        SendMessages();
        enet_host_flush(_host.get());
        for (auto& [number, link] : _links)
            if (link.Slot)
                enet_peer_disconnect_now(link.Slot, Farewell);
    }

    // ENet calls Intercept without a context, but always on the host's own thread
    static inline thread_local EnetHost* _served = nullptr;

    const UdpSettings _settings;
    const std::shared_ptr<UdpExchange> _exchange;
    const HostPointer _host;
    std::optional<std::uint32_t> _acceptedKey; // a client accepts nobody

    std::map<int, Link> _links;                // by the peer's number
    std::vector<Clock::time_point> _freeUntil; // per slot
    int _nextNumber = 0;

    std::future<std::optional<enet_uint32>> _serverAddress;
    enet_uint16 _serverPort = 0;

    Clock::time_point _nextLook;
    Clock::time_point _lastReady;
    std::map<SocketError, Clock::time_point> _silentUntil;
    std::minstd_rand _random{std::random_device{}()};

    std::jthread _thread; // last: it ends before what it uses
};

}

std::unique_ptr<UdpHost> UdpHost::Listen(const UdpSettings& settings, std::shared_ptr<UdpExchange> exchange, int port,
                                         ListenOn addresses)
{
    const ENetAddress local{.host = addresses == ListenOn::Loopback ? htonl(INADDR_LOOPBACK) : INADDR_ANY,
                            .port = static_cast<enet_uint16>(port)};
    HostPointer enet = OpenHost(&local, MostPlayers);
    if (!enet)
        throw IoError(fmt::format("Cannot listen on UDP port {}: {}.", port, std::system_category().message(errno)));

    auto host = std::make_unique<EnetHost>(std::move(enet), settings, std::move(exchange));
    host->Listen();
    return host;
}

std::unique_ptr<UdpHost> UdpHost::Connect(const UdpSettings& settings, std::shared_ptr<UdpExchange> exchange,
                                          std::shared_ptr<Peer> server, std::string address, int port)
{
    HostPointer enet = OpenHost(nullptr, 1);
    if (!enet)
    {
        // no socket left: the attempt fails like any other, when its time is up
        exchange->Post({.What = UdpEvent::Kind::Disconnected,
                        .From = std::move(server),
                        .Value = static_cast<int>(DisconnectReason::ConnectFailed),
                        .ReadyAt = Clock::now() + AttemptTime(settings)});
        return nullptr;
    }

    auto host = std::make_unique<EnetHost>(std::move(enet), settings, std::move(exchange));
    host->Connect(server, std::move(address), port);
    return host;
}

}
