/*
 * Makes the channel client, real or fake by the app settings, and swaps it for a successor when
 * the bus tells of an unpause or of returning internet. A swap builds the successor, gives it the
 * old outbox, lets the listeners move over, and only then disposes the old client.
 */
#include "net/meta/channels/channel_client_provider.h"

#include "config/app_settings/app_settings.h"
#include "core/bus/message_pub_sub.h"
#include "net/meta/channels/channel_client.h"
#include "net/meta/channels/fake_channel_client.h"

namespace Lib::Net::Channel
{

using App::AppClosedStatusMessage;
using App::InternetBackFromUnreachableMessage;
using App::Settings::AppSettings;

ChannelClientProvider::ChannelClientProvider(std::shared_ptr<Http::AuthorizationTokenHolder> tokenHolder)
    : _tokenHolder(std::move(tokenHolder))
{
    auto& bus = Basis::MessagePubSub::Instance();
    AddTo(bus.Subscribe<AppClosedStatusMessage>({this, &ChannelClientProvider::OnAppClosed}), _unsubscriber);
    AddTo(bus.Subscribe<InternetBackFromUnreachableMessage>({this, &ChannelClientProvider::OnInternetBecomeReachable}),
          _unsubscriber);
}

void ChannelClientProvider::WarmUpChannelClient()
{
    // A later warm-up becomes a replacement. After Dispose, Recreate returns at once, so no client
    // is made again.
    if (_wrappedClient || _isDisposed)
        return Recreate();

    if (AppSettings::ShouldEnableMeta())
    {
        auto server = AppSettings::GetMetaServerCredentials();
        _wrappedClient = std::make_shared<ChannelClient>(server.Address, server.Port, _tokenHolder);
    }
    else
        _wrappedClient = std::make_shared<Fake::FakeChannelClient>();
}

void ChannelClientProvider::AddChannelClientRecreationListeners(
    const std::vector<IChannelClientRecreationListener*>& listeners)
{
    for (auto* listener : listeners)
        _recreated.Add({listener, &IChannelClientRecreationListener::RecreateChannelServices});
}

void ChannelClientProvider::Dispose()
{
    _isDisposed = true;
    _unsubscriber.UnsubscribeAll();
    if (_wrappedClient)
        _wrappedClient->Dispose();
}

void ChannelClientProvider::OnAppClosed(const AppClosedStatusMessage& message)
{
    if (message.ApplicationState == AppClosedStatusMessage::State::UnPaused)
        Recreate();
}

void ChannelClientProvider::Recreate()
{
    if (!_wrappedClient || _isDisposed)
        return;

    const auto self = Handle();
    auto successor = _wrappedClient->RecreateChannelClient();
    // Both clients share one outbox, so pushes still waiting there survive the swap. It must be
    // set before the listeners run, since they may send through the successor.
    successor->Pushes = _wrappedClient->Pushes;
    _recreated.Raise(successor);

    // a listener may have ended this provider
    if (!self.Find() || _isDisposed)
        return successor->Dispose();
    // The successor is stored before the old client is disposed, so Client() already gives the new
    // one during that call.
    std::exchange(_wrappedClient, successor)->Dispose();
}

}
