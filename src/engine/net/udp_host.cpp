#include "engine/net/udp_host.h"

#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/net/datagram_filter.h"
#include "engine/net/udp_exchange.h"
#include "engine/net/udp_guests.h"

#include <enet/enet.h>
#include <fmt/format.h>
#include <zlib.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <future>
#include <linux/filter.h>
#include <map>
#include <mutex>
#include <optional>
#include <poll.h>
#include <random>
#include <sys/socket.h>
#include <system_error>
#include <thread>

// ENet does the work. What it doesn't do by itself is added here:
//
// - Each delivery method has a channel of its own, so that none waits for another. Sequenced messages
//   carry their own number, because ENet's way sends some of them reliably.
// - ENet drops unreliable messages when the delay grows, unless told not to.
// - It notices a silent peer after 3 to 4 s and gives up connecting after 31 s: our clock ends both.
// - It connects everybody who asks. Here a client asks for a place before, and a server that has given him one lets his
//   connection request through.
// - A filter sees each datagram first, and refuses what would bind memory or time.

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
constexpr auto StrangersSilence = std::chrono::seconds(5);

// A server reads so many datagrams in a tenth of a second: from each expected client, and from all others together. An
// honest one sends about ten.
constexpr int ClientsDatagrams = 256;
constexpr int StrangersDatagrams = 1024;

// Tickets that it gives in the same time. One takes several times as long as the request that it answers.
constexpr int MostTickets = 4000;

// What a server leaves to its frames: the system keeps at least so many datagrams for it until the next one.
constexpr int MostDatagramsPerFrame = 128;
constexpr milliseconds LongestFrame(100);

constexpr std::size_t Channels = 4;
constexpr std::uint32_t LargestDatagram = 1200; // passes tunnels and mobile networks

// What may wait for one connection: of his unfinished messages, and of ours that he hasn't acknowledged.
constexpr std::size_t ClientsWaitingBytes = 1 << 20;
constexpr std::size_t StrangersWaitingBytes = 32 << 10;

constexpr enet_uint32 Farewell = 1; // tells a peer that we end the connection; ENet itself gives 0

struct Link
{
    std::shared_ptr<Peer> Owner;
    ENetPeer* Slot = nullptr; // none until the UDP library connects them
    bool IsConnected = false;
    bool HasSpoken = false;
    Clock::time_point Since = Clock::now(); // it was asked for
    Clock::time_point LastHeard = Since;
    Clock::time_point NextLatency = {};
    std::optional<std::uint16_t> NewestSequenced = {};
    std::vector<UdpMessage> Waiting = {}; // for the connection
    std::size_t UnsentBytes = 0;          // or not acknowledged
    int Datagrams = 0;                    // in this tenth of a second
};

UdpAddress AddressOf(const ENetAddress& address) { return {address.host, address.port}; }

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

// That of ENet, in a tenth of the time.
enet_uint32 Checksum(const ENetBuffer* buffers, std::size_t count)
{
    auto sum = crc32(0, nullptr, 0);
    for (const ENetBuffer& buffer : std::span(buffers, count))
        sum = crc32_z(sum, static_cast<const Bytef*>(buffer.data), buffer.dataLength);
    return ENET_HOST_TO_NET_32(static_cast<enet_uint32>(sum));
}

// The library stops reading at datagrams that are empty or too long for it, so the system drops them. One that can't
// leaves them to us.
void RefuseOddSizes(ENetSocket socket)
{
    constexpr std::uint32_t header = 8; // UDP's own counts too
    sock_filter steps[] = {BPF_STMT(BPF_LD | BPF_W | BPF_LEN, 0),
                           BPF_JUMP(BPF_JMP | BPF_JGT | BPF_K, header + ENET_PROTOCOL_MAXIMUM_MTU, 1, 0),
                           BPF_JUMP(BPF_JMP | BPF_JGT | BPF_K, header, 1, 0), //
                           BPF_STMT(BPF_RET | BPF_K, 0),                      //
                           BPF_STMT(BPF_RET | BPF_K, 0xFFFFFFFF)};
    const sock_fprog program{std::size(steps), steps};
    setsockopt(socket, SOL_SOCKET, SO_ATTACH_FILTER, &program, sizeof program);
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
    host->maximumWaitingData = ClientsWaitingBytes;
    host->mtu = LargestDatagram;
    host->randomSeed = std::random_device()(); // of the connections' numbers: nobody may guess them
    host->checksum = &Checksum;                // it begins with that number
    for (ENetPeer& slot : std::span(host->peers, slots))
        slot.mtu = LargestDatagram;
    return host;
}

milliseconds AttemptTime(const UdpSettings& settings)
{
    return milliseconds(settings.Attempts * settings.AttemptDelayMs);
}

// All calls of ENet are made while _serving is held, apart from opening and closing the host.
class EnetHost final : public UdpHost
{
public:
    EnetHost(HostPointer host, const UdpSettings& settings, std::shared_ptr<UdpExchange> exchange)
        : _settings(settings),
          _exchange(std::move(exchange)),
          _host(std::move(host))
    {
        _host->intercept = &Intercept;
        std::ranges::copy(_settings.Key, _request.Key.begin());
        LookAfterSlots();
    }

    void Listen()
    {
        // so that a flood doesn't push others out; the system may allow less
        enet_socket_set_option(_host->socket, ENET_SOCKOPT_RCVBUF, 4 << 20);
        RefuseOddSizes(_host->socket);
        _tickets.emplace();
        Start();
    }

    void Connect(const std::shared_ptr<Peer>& server, std::string address, int port, const UdpPass& pass)
    {
        _links[server->Number()].Owner = server;
        _request.Name = pass.Name;
        _request.Secret = pass.Secret;
        _watchword = pass.Watchword;
        _serverHost = LookUp(std::move(address));
        _server.port = static_cast<enet_uint16>(port);
        Start();
    }

    int Port() const override { return _host->address.port; }

    void ServeFrame() override
    {
        _lastFrame = Clock::now();
        // While the thread works there is nothing left to do. Asked before the lock, it could begin in between.
        const std::unique_lock lock(_serving, std::try_to_lock);
        if (!lock || !_exchange->IsServedByFrames())
            return;
        // ENet stops reading at each new connection.
        _arrived = 0;
        do
            Work();
        while (HasMore() && ++_arrived <= MostDatagramsPerFrame);
        if (_arrived <= MostDatagramsPerFrame)
            return;
        _threadUntil = Clock::now() + std::chrono::seconds(1);
        _exchange->Wake();
    }

private:
    bool IsServer() const { return _tickets.has_value(); }

    void Start()
    {
        _thread = std::jthread([this](const std::stop_token& stop) {
            const std::stop_callback wake(stop, [&] { _exchange->Wake(); });
            while (!stop.stop_requested())
            {
                _exchange->SetServedByFrames(AreFramesEnough());
                if (_exchange->IsServedByFrames())
                    LeaveItToFrames();
                else if (std::unique_lock lock(_serving); Work())
                {
                    lock.unlock();
                    Sleep();
                }
            }
            SayFarewell();
        });
    }

    bool AreFramesEnough() const
    {
        const auto now = Clock::now();
        return IsServer() && now - _lastFrame.load() < LongestFrame && now >= _threadUntil.load();
    }

    void LeaveItToFrames()
    {
        pollfd wake{.fd = _exchange->WakeFile(), .events = POLLIN, .revents = 0};
        poll(&wake, 1, static_cast<int>(LongestFrame.count()));
        _exchange->ForgetWakes();
    }

    bool HasMore() const
    {
        pollfd socket{.fd = _host->socket, .events = POLLIN, .revents = 0};
        return poll(&socket, 1, 0) > 0;
    }

    // False when there may be more to do at once.
    bool Work()
    {
        _served = this;
        CallServer();
        SendMessages();
        const bool isDone = Service();
        LookAfterPeers();
        return isDone;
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
        if (_serverHost.valid())
            return milliseconds(1);
        const bool isAwaitingAnswer = std::ranges::any_of(_links, [](auto& entry) {
            const Link& link = entry.second;
            return !link.IsConnected || !enet_list_empty(&link.Slot->sentReliableCommands);
        });
        return milliseconds(isAwaitingAnswer ? 10 : _links.empty() ? 1000 : 25);
    }

    // Asks again and again until it has a place, from the moment when the address is known.
    void CallServer()
    {
        if (_serverHost.valid())
        {
            if (_serverHost.wait_for(milliseconds(0)) != std::future_status::ready)
                return;
            // an unknown name ends like a silent server, when the time is up
            _server.host = _serverHost.get().value_or(ENET_HOST_ANY);
        }
        const auto now = Clock::now();
        if (_server.host == ENET_HOST_ANY || _links.empty() || _links.begin()->second.IsConnected || now < _nextRequest)
            return;
        _nextRequest = now + milliseconds(_settings.AttemptDelayMs / 4);
        SendHandshake(_request, _server);
    }

    // Another ticket comes when our address has changed meanwhile. The UDP library repeats its own request by itself.
    void HandleAnswer(const UdpAnswer& answer)
    {
        if (_links.empty() || _links.begin()->second.IsConnected || answer.Ticket == _request.Ticket)
            return;
        _request.Ticket = answer.Ticket;
        _request.Proof = MakeProof(_request, _watchword);
        SendHandshake(_request, _server);
        Link& link = _links.begin()->second;
        if (link.Slot)
            return;
        if (ENetPeer* slot = enet_host_connect(_host.get(), &_server, Channels, 0))
            Join(link, *slot);
    }

    void HandleRequest(const UdpRequest& request, const ENetAddress& from)
    {
        const auto now = Clock::now();
        const UdpAddress address = AddressOf(from);
        if (request.Key != _request.Key || _guests.Find(address))
            return;
        if (request.Ticket == UdpTicket() || !_tickets->IsGood(request.Ticket, address, now))
        {
            if (++_ticketsGiven <= MostTickets)
                SendHandshake(UdpAnswer{.Ticket = _tickets->For(address, now)}, from);
            return;
        }

        const auto leaving = _guests.Admit({_nextNumber, address, request}, now);
        if (!leaving)
            return;
        Replace(*leaving);

        const int number = _nextNumber++;
        Link& link = _links[number];
        link.Owner = std::make_shared<Peer>(number, TextOf(from), _exchange, request);
        Post({.What = UdpEvent::Kind::Requested, .From = link.Owner});
    }

    void Replace(const std::vector<int>& leaving)
    {
        for (const int number : leaving)
            Dismiss(_links.at(number), DisconnectReason::Replaced);
    }

    void SendHandshake(const auto& record, const ENetAddress& to)
    {
        auto bytes = std::bit_cast<std::array<std::uint8_t, sizeof record>>(record);
        const ENetBuffer buffer{.data = bytes.data(), .dataLength = bytes.size()};
        enet_socket_send(_host->socket, &to, &buffer, 1);
    }

    void SendMessages()
    {
        if (auto invitation = _exchange->TakeInvitation())
            Replace(_guests.Expect(invitation->Names, std::move(invitation->Watchword)));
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

    static void Send(Link& link, const UdpMessage& message)
    {
        const auto flag = IsReliable(message.Method) ? ENET_PACKET_FLAG_RELIABLE : ENET_PACKET_FLAG_UNSEQUENCED;
        ENetPacket* packet = enet_packet_create(message.Bytes.data(), message.Bytes.size(), flag);
        if (!packet)
            return;
        link.UnsentBytes += SizeOf(*packet);
        packet->userData = &link;
        packet->freeCallback = [](ENetPacket* gone) {
            static_cast<Link*>(gone->userData)->UnsentBytes -= SizeOf(*gone);
        };
        // refused when the connection has just ended, or when the peer has opened fewer channels than ours do
        if (enet_peer_send(link.Slot, static_cast<enet_uint8>(message.Method), packet) < 0)
            enet_packet_destroy(packet);
    }

    // with what the library needs for it
    static std::size_t SizeOf(const ENetPacket& packet) { return packet.dataLength + 256; }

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
            Welcome(*event.peer);
        else if (event.type == ENET_EVENT_TYPE_RECEIVE)
            Receive(link, event);
        else if (event.type == ENET_EVENT_TYPE_DISCONNECT && link)
            End(*link, event.data != 0     ? DisconnectReason::ClosedByPeer
                       : link->IsConnected ? DisconnectReason::TimedOut
                                           : DisconnectReason::ConnectFailed);
    }

    static void Join(Link& link, ENetPeer& slot)
    {
        link.Slot = &slot;
        slot.data = &link;
    }

    void Welcome(ENetPeer& slot)
    {
        if (!slot.data)
        {
            const auto guest = _guests.Find(AddressOf(slot.address));
            if (!guest)
                return enet_peer_reset(&slot);
            Join(_links.at(*guest), slot);
        }

        Link& link = *static_cast<Link*>(slot.data);
        link.IsConnected = true;
        link.LastHeard = Clock::now();
        link.NextLatency = link.LastHeard + milliseconds(_settings.PingMs);

        enet_peer_ping_interval(link.Slot, static_cast<enet_uint32>(_settings.PingMs));
        enet_peer_throttle_configure(link.Slot, 5000, 2, 0); // never drop unreliable messages
        // for a peer that talks but acknowledges nothing
        const auto patience = static_cast<enet_uint32>(5 * _settings.TimeoutMs);
        enet_peer_timeout(link.Slot, 32, patience, patience);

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
        link->HasSpoken = true;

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

        if (!Post({.What = UdpEvent::Kind::Received,
                   .From = link->Owner,
                   .Value = event.channelID,
                   .Bytes = {content.begin(), content.end()}}))
            Dismiss(*link, DisconnectReason::Overflow);
    }

    void LookAfterPeers()
    {
        const auto now = Clock::now();
        if (now < _nextLook)
            return;
        _nextLook = now + milliseconds(10);

        const bool isNextTenth = now >= _nextTenth;
        if (isNextTenth)
        {
            _nextTenth = now + milliseconds(100);
            _strangersDatagrams = 0;
            _ticketsGiven = 0;
        }

        for (auto next = _links.begin(); next != _links.end();)
        {
            Link& link = next++->second; // it may end here
            if (isNextTenth)
                link.Datagrams = 0;
            const auto silence = now - link.LastHeard;
            if (!link.IsConnected && silence >= AttemptTime(_settings))
                End(link, DisconnectReason::ConnectFailed);
            else if (link.IsConnected && silence >= milliseconds(_settings.TimeoutMs))
                End(link, DisconnectReason::TimedOut);
            else if (IsServer() && link.UnsentBytes > MostWaitingBytes(link))
                Dismiss(link, DisconnectReason::Overflow);
            else if (IsServer() && !link.HasSpoken && now - link.Since >= StrangersSilence && !IsExpected(link))
                Dismiss(link, DisconnectReason::TimedOut);
            else if (link.IsConnected && now >= link.NextLatency)
                ReportLatency(link, now);
        }
        LookAfterSlots();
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

    std::span<ENetPeer> Slots() const { return {_host->peers, _host->peerCount}; }

    // Slots without a link are free, or their guest has asked and not yet answered our answer.
    void LookAfterSlots()
    {
        for (ENetPeer& slot : Slots())
        {
            const bool isFree = slot.state == ENET_PEER_STATE_DISCONNECTED;
            if (slot.data || (!isFree && _guests.Find(AddressOf(slot.address))))
                continue;
            if (!isFree)
                enet_peer_reset(&slot);
            // ENet repeats a request after this time, then after twice as long and so on: 5 times within 1.9 s
            slot.roundTripTime = static_cast<enet_uint32>(_settings.AttemptDelayMs / 4);
        }
    }

    // and tells him
    void Dismiss(Link& link, DisconnectReason reason)
    {
        if (link.Slot)
            enet_peer_disconnect_now(link.Slot, Farewell);
        End(link, reason);
    }

    void End(Link& link, DisconnectReason reason)
    {
        _guests.Leave(link.Owner->Number(), Clock::now());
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
        ++self._arrived;
        if (self._settings.SimulateLoss && std::uniform_int_distribution(1, 100)(self._random) <= 5)
            return 1;
        host->receivedDataLength = self.Filter({host->receivedData, host->receivedDataLength}, host->receivedAddress);
        return host->receivedDataLength > 0 ? 0 : 1;
    }

    // how much of the datagram is left for the library
    std::size_t Filter(std::span<std::uint8_t> datagram, const ENetAddress& from)
    {
        if (const auto request = ReadHandshake<UdpRequest>(datagram); request && IsServer())
            HandleRequest(*request, from);
        if (const auto answer = ReadHandshake<UdpAnswer>(datagram); answer && AddressOf(from) == AddressOf(_server))
            HandleAnswer(*answer);

        const std::size_t number = SlotOfDatagram(datagram);
        if (number >= _host->peerCount)
            return MayConnect(AddressOf(from)) ? FilterDatagram(datagram, {}, 0) : 0;

        const ENetPeer& sender = _host->peers[number];
        auto* link = static_cast<Link*>(sender.data);
        if (AddressOf(from) != AddressOf(sender.address) || (link && IsServer() && IsFlood(*link)))
            return 0;
        if (link && IsServer())
            _host->maximumWaitingData = MostWaitingBytes(*link);

        std::array<std::uint16_t, Channels> newest;
        const std::size_t channels = IsServer() ? std::min(sender.channelCount, Channels) : 0;
        for (std::size_t i = 0; i < channels; ++i)
            newest[i] = sender.channels[i].incomingReliableSequenceNumber;
        const std::size_t length = FilterDatagram(datagram, std::span(newest).first(channels), sender.connectID);
        if (!link || length == 0)
            return length; // somebody else may have forged it: it doesn't count

        ++(IsExpected(*link) ? link->Datagrams : _strangersDatagrams);
        if (link->IsConnected)
            link->LastHeard = Clock::now();
        return length;
    }

    // Once for each place: ENet would give every request a slot of its own.
    bool MayConnect(const UdpAddress& address) const
    {
        return _guests.Find(address) && std::ranges::none_of(Slots(), [&](const ENetPeer& slot) {
                   return slot.state != ENET_PEER_STATE_DISCONNECTED && AddressOf(slot.address) == address;
               });
    }

    bool IsFlood(const Link& link) const
    {
        return IsExpected(link) ? link.Datagrams >= ClientsDatagrams : _strangersDatagrams >= StrangersDatagrams;
    }

    bool IsExpected(const Link& link) const { return _guests.IsExpected(link.Owner->Name()); }
    std::size_t MostWaitingBytes(const Link& link) const
    {
        return IsExpected(link) ? ClientsWaitingBytes : StrangersWaitingBytes;
    }

    void SayFarewell()
    {
        SendMessages();
        enet_host_flush(_host.get());
        for (auto& [number, link] : _links)
            if (link.Slot)
                enet_peer_disconnect_now(link.Slot, Farewell);
    }

    // ENet calls Intercept without a context, but on the thread that serves the host
    static inline thread_local EnetHost* _served = nullptr;

    const UdpSettings _settings;
    const std::shared_ptr<UdpExchange> _exchange;
    const HostPointer _host;

    std::map<int, Link> _links; // by the peer's number
    int _nextNumber = 0;

    // of a server
    std::optional<UdpTickets> _tickets;
    UdpGuests _guests;
    int _strangersDatagrams = 0; // in this tenth of a second
    int _ticketsGiven = 0;       // in this tenth of a second
    Clock::time_point _nextTenth;

    // of a client
    std::future<std::optional<enet_uint32>> _serverHost;
    ENetAddress _server{};
    UdpRequest _request;
    std::string _watchword;
    Clock::time_point _nextRequest;

    Clock::time_point _nextLook;
    Clock::time_point _lastReady;
    std::map<SocketError, Clock::time_point> _silentUntil;
    std::minstd_rand _random{std::random_device{}()};

    // between the threads
    std::mutex _serving;
    std::atomic<Clock::time_point> _lastFrame{Clock::time_point()};
    std::atomic<Clock::time_point> _threadUntil{Clock::time_point()}; // it works by itself
    int _arrived = 0;                                                 // datagrams in this frame

    std::jthread _thread; // last: it ends before what it uses
};

}

std::unique_ptr<UdpHost> UdpHost::Listen(const UdpSettings& settings, std::shared_ptr<UdpExchange> exchange, int port,
                                         const std::string& address)
{
    ENetAddress local{.host = INADDR_ANY, .port = static_cast<enet_uint16>(port)};
    if (enet_address_set_host_ip(&local, address.c_str()) != 0)
        throw ArgumentError(fmt::format("\"{}\" is no IPv4 address.", address), "address");
    HostPointer enet = OpenHost(&local, MostPlayers);
    if (!enet && errno == EADDRNOTAVAIL)
    {
        EngineLog::Info("This machine has no address {0}: the server listens on all that it has.", address);
        local.host = INADDR_ANY;
        enet = OpenHost(&local, MostPlayers);
    }
    if (!enet)
        throw IoError(fmt::format("Cannot listen on UDP port {}: {}.", port, std::system_category().message(errno)));

    auto host = std::make_unique<EnetHost>(std::move(enet), settings, std::move(exchange));
    host->Listen();
    return host;
}

std::unique_ptr<UdpHost> UdpHost::Connect(const UdpSettings& settings, std::shared_ptr<UdpExchange> exchange,
                                          std::shared_ptr<Peer> server, std::string address, int port,
                                          const UdpPass& pass)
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
    host->Connect(server, std::move(address), port, pass);
    return host;
}

}
