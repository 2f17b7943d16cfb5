#include "tests/support/rehearsal/line.h"

#include "engine/loop/clock.h"

namespace Rehearsal
{

using namespace Lib::Engine;
using Lib::Net::Payload;

class Line::Connection final : public Lib::Net::IClientConnection
{
public:
    explicit Connection(std::weak_ptr<Line> line) : _line(std::move(line)) {}

    void Call(const Payload& message, DeliveryMethod method) override
    {
        if (auto line = _line.lock())
            line->Send(line->_toServer, message, method);
    }

    void Dispose() override
    {
        if (!std::exchange(_line, {}).expired())
            OnDisconnect.Raise();
    }

private:
    std::weak_ptr<Line> _line;
};

class Line::Writer final : public Lib::Net::IConnectionWriter<Payload>
{
public:
    explicit Writer(Line& line) : _line(line) {}

    void Send(const Payload& event, DeliveryMethod method) override { _line.Send(_line._toClient, event, method); }

private:
    Line& _line;
};

std::shared_ptr<Lib::Net::IClientConnection> Line::CreateConnection(const Guid& client)
{
    auto connection = std::make_shared<Connection>(weak_from_this());
    _player = client;
    _connection = connection;
    _isConnecting = true;
    return connection;
}

void Line::Send(std::deque<Message>& way, const Payload& bytes, DeliveryMethod method)
{
    if (IsReliable(method) || _chance.Next(0, 100) >= LossPercent)
        way.push_back({Clock::UnscaledNow() + DelaySeconds, bytes});
}

void Line::Deliver()
{
    if (auto connection = _connection.lock(); connection && std::exchange(_isConnecting, false))
        connection->OnConnect.Raise();

    auto deliverDue = [](std::deque<Message>& way, const auto& receive) {
        while (!way.empty() && way.front().Due <= Clock::UnscaledNow())
        {
            const auto message = std::move(way.front());
            way.pop_front();
            receive(message.Bytes);
        }
    };
    deliverDue(_toServer, [&](const Payload& call) { DeliverCall(call); });
    deliverDue(_toClient, [&](const Payload& event) {
        if (auto connection = _connection.lock())
            connection->OnMessage.Raise(event);
    });
}

void Line::DeliverCall(const Payload& bytes)
{
    struct Reply final : Lib::Net::IConnectionWriter<bool>
    {
        void Send(const bool&, DeliveryMethod) override {}
    } unheard;

    if (!std::exchange(_isPlayerKnown, true))
        OnConnect.Raise(_player, std::make_shared<Writer>(*this));
    OnRequest.Raise(_player, bytes, unheard);
}

void Line::Drop()
{
    _toServer.clear();
    _toClient.clear();
    if (auto connection = _connection.lock())
        connection->Dispose();
}

}
