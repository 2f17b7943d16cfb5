/*
 * Takes the place of the transport within one process: a player's calls are encoded and raised as
 * requests, and events sent to him stay as bytes in his inbox until Take decodes them.
 */
#include "tests/support/headless/local_line.h"

namespace Headless
{

using namespace Api::Protocol::Message;
using Lib::Net::Payload;

std::vector<SharedEvent> LocalLine::Inbox::Take()
{
    std::vector<SharedEvent> events;
    for (auto& bytes : Events)
        events.push_back(EVENTS.Read(bytes));
    Events.clear();
    return events;
}

void LocalLine::Bind(std::shared_ptr<Api::Router> router)
{
    // Shares ownership with an empty pointer, so it never deletes this object, which must
    // therefore outlive the binding.
    const std::shared_ptr<IServerResource> lent(std::shared_ptr<void>(), static_cast<IServerResource*>(this));
    _unbind = Api::Server(lent).BindRouter(std::move(router));
}

void LocalLine::Call(const Guid& player, const SharedCall& call) { CallWithBytes(player, CALLS.Write(call.get())); }

void LocalLine::CallWithBytes(const Guid& player, const Payload& call)
{
    struct Reply final : Lib::Net::IConnectionWriter<bool>
    {
        void Send(const bool&, Lib::Engine::DeliveryMethod) override {}
    } unheard;

    // The first call connects him, and so does the first one after Disconnect, with a fresh inbox.
    if (!_inboxes.Contains(player))
        OnConnect.Raise(player, _inboxes.Add(player, std::make_shared<Inbox>()));
    OnRequest.Raise(player, call, unheard);
}

void LocalLine::Disconnect(const Guid& player)
{
    _inboxes.Remove(player);
    OnDisconnect.Raise(player);
}

}
