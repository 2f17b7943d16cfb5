#include "meta/a_meta_service.h"

#include "engine/loop/guard.h"

namespace Mechanic::Meta
{

using Lib::Engine::Guard;

AMetaService::AMetaService(Api::IHttpClient& metaClient) : _metaClient(metaClient), _clientHandle(metaClient.Handle())
{
    _unsubscriber.Add(metaClient.AddListener(*this));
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

bool AMetaService::Send(std::shared_ptr<const Lib::Net::Http::HttpRequestBase> request)
{
    // at a switch of meta servers the client ends first
    return _clientHandle.Find() && _metaClient.Call(std::move(request));
}

}
