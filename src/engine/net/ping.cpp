#include "engine/net/ping.h"

#include "engine/base/engine_log.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <linux/sockios.h>
#include <netinet/icmp6.h>
#include <netinet/ip_icmp.h>
#include <spawn.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Lib::Engine
{

namespace
{

// Uses the socket for echoes that needs no privileges: the system fills in identifier and checksum, and hands over only
// this socket's replies.
class EchoPing final : public Ping
{
public:
    explicit EchoPing(std::string address) : _address(std::move(address))
    {
        sockaddr_in v4{};
        sockaddr_in6 v6{};
        v4.sin_family = AF_INET;
        v6.sin6_family = AF_INET6;
        const bool isV4 = inet_pton(AF_INET, _address.c_str(), &v4.sin_addr) == 1;

        if (!isV4 && inet_pton(AF_INET6, _address.c_str(), &v6.sin6_addr) != 1)
            GiveUp("it is no IP address");
        else if (isV4 ? ntohl(v4.sin_addr.s_addr) >> 24 == IN_LOOPBACKNET : IN6_IS_ADDR_LOOPBACK(&v6.sin6_addr))
            _state = State::Answered;
        else if (isV4 ? Send(reinterpret_cast<sockaddr&>(v4), sizeof v4, IPPROTO_ICMP, ICMP_ECHO)
                      : Send(reinterpret_cast<sockaddr&>(v6), sizeof v6, IPPROTO_ICMPV6, ICMP6_ECHO_REQUEST))
            _state = State::Waiting;
        else if (errno == EACCES)
            _isForbidden = true;
        else
            GiveUp(std::strerror(errno));
    }

    // as by Debian 12, which lets only its own program ping
    bool IsForbidden() const { return _isForbidden; }

    ~EchoPing() override
    {
        if (_socket >= 0)
            close(_socket);
    }

    State Poll() override
    {
        if (_state != State::Waiting)
            return _state;

        if (char reply[8]; recv(_socket, reply, sizeof reply, 0) >= 0)
            NoteAnswer();
        else if (errno != EAGAIN && errno != EINTR)
            GiveUp(std::strerror(errno));
        return _state;
    }

    std::int32_t Milliseconds() const override { return _milliseconds; }

private:
    bool Send(const sockaddr& target, socklen_t size, int protocol, std::uint8_t echoType)
    {
        _socket = socket(target.sa_family, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, protocol);
        if (_socket < 0 || connect(_socket, &target, size) < 0)
            return false;

        // the first question makes the system note when packets arrive
        ioctl(_socket, SIOCGSTAMP, &_sent);
        gettimeofday(&_sent, nullptr);
        const std::uint8_t request[8] = {echoType};
        return send(_socket, request, sizeof request, 0) >= 0;
    }

    // by the packet's arrival, or every ping would be a multiple of a frame
    void NoteAnswer()
    {
        timeval arrived{};
        if (ioctl(_socket, SIOCGSTAMP, &arrived) < 0)
            gettimeofday(&arrived, nullptr);

        const std::int64_t microseconds = (arrived.tv_sec - _sent.tv_sec) * 1'000'000 + arrived.tv_usec - _sent.tv_usec;
        _milliseconds = static_cast<std::int32_t>(std::clamp<std::int64_t>(microseconds / 1000, 0, INT32_MAX));
        _state = State::Answered;
    }

    void GiveUp(std::string reason)
    {
        EngineLog::Warning("{0} cannot be pinged: {1}", _address, reason);
        _state = State::Unreachable;
    }

    const std::string _address;
    State _state = State::Waiting;
    int _socket = -1;
    timeval _sent{};
    std::int32_t _milliseconds = 0;
    bool _isForbidden = false;
};

// A run of the system's program. This object's end kills it; if the game is killed first, it ends after ten seconds.
class ProgramPing final : public Ping
{
public:
    // Only for an IP address: of other texts the program might take one for an option.
    explicit ProgramPing(std::string address)
    {
        int ends[2];
        if (pipe2(ends, O_CLOEXEC | O_NONBLOCK) != 0)
            return;
        _output = ends[0];

        posix_spawn_file_actions_t files;
        posix_spawn_file_actions_init(&files);
        posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
        posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
        char name[] = "ping", once[] = "-c1", language[] = "LC_ALL=C";
        char* const arguments[] = {name, once, address.data(), nullptr};
        char* const environment[] = {language, nullptr};
        if (const int error = posix_spawnp(&_program, name, &files, nullptr, arguments, environment))
        {
            _program = 0;
            EngineLog::Warning("{0} cannot be pinged: {1}: {2}", address, name, std::strerror(error));
        }
        posix_spawn_file_actions_destroy(&files);
        close(ends[1]);
    }

    ~ProgramPing() override
    {
        close(_output);
        if (_program == 0)
            return;
        kill(_program, SIGKILL);
        waitpid(_program, nullptr, 0);
    }

    State Poll() override
    {
        char part[512];
        const auto size = read(_output, part, sizeof part);
        if (size > 0)
            _told.append(part, static_cast<std::size_t>(size));
        if (_told.contains(Answer))
            return State::Answered;
        return size > 0 || (size < 0 && errno == EAGAIN) ? State::Waiting : State::Unreachable;
    }

    std::int32_t Milliseconds() const override { return std::atoi(&_told[_told.find(Answer) + Answer.size()]); }

private:
    static constexpr std::string_view Answer = " time=";

    int _output = -1;
    pid_t _program = 0;
    std::string _told;
};

}

std::unique_ptr<Ping> Ping::Start(const std::string& address)
{
    if (StandIn)
        return StandIn(address);
    auto echo = std::make_unique<EchoPing>(address);
    if (echo->IsForbidden())
        return std::make_unique<ProgramPing>(address);
    return echo;
}

}
