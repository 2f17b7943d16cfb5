/*
 * Links a service to the client: answers and token updates come in through the two handlers, which
 * call the service's own virtual methods under Guard, and its orders go out through Place.
 */
#include "meta/a_meta_service.h"

#include "engine/loop/guard.h"

namespace Mechanic::Meta
{

using Lib::Engine::Guard;

AMetaService::AMetaService(Requests& requests) : _requests(requests)
{
    _unsubscriber.Add(requests.Client().AddListener(*this));
}

void AMetaService::HandleServerEvent(const std::shared_ptr<const Response>& event)
{
    if (event)
        Guard(nullptr, [&] { OnResponse(*event); });
}

void AMetaService::HandleConnectionUpdate()
{
    Guard(nullptr, [&] { OnConnectionUpdate(); });
}

void AMetaService::Dispose()
{
    // the client would tell a removed listener of new tokens until its next answer
    StopReceiving();
    _unsubscriber.UnsubscribeAll();
}

void AMetaService::Place(Request order, bool isSilent)
{
    // A pointer to a virtual method calls the override, so a service that has its own
    // OnOrderFailed gets the failure there.
    _requests.Order(std::move(order), isSilent, {this, &AMetaService::OnOrderFailed});
}

}
