#include "tests/support/headless/remote_forger.h"

#include "net/battle/transport/battle_frame.h"

namespace Headless
{

using namespace Lib::Engine;

void RemoteForger::Connect()
{
    _name = _id.value_or(Guid::New());
    _manager = std::make_unique<UdpManager>(Lib::Net::GlobalUdp::MakeUdpSettings());
    _server = _manager->Connect("127.0.0.1", _port, {_name, _name, Lib::Net::GlobalUdp::WatchwordOf(_battleId)});
    _ticksConnected = 0;
}

void RemoteForger::Tick()
{
    constexpr int ticksPerName = 4;

    if (!_server || _server->State() == ConnectionState::Disconnected || (!_id && _ticksConnected >= ticksPerName))
        Connect();
    _manager->Poll();
    if (_server->State() != ConnectionState::Connected)
        return;
    ++_ticksConnected;

    for (auto& call : _calls.NextBurst())
    {
        const auto name = (_ticksConnected > 1 && Random::Int(0, 20) == 0 ? Guid::New() : _name).ToBytes();
        std::vector<std::uint8_t> frame(name.begin(), name.end());
        frame.resize(Lib::Net::GlobalUdp::CallHeaderBytes);
        frame.insert(frame.end(), call.begin(), call.end());
        _server->Send(frame, DeliveryMethod::ReliableOrdered);
    }
}

}
