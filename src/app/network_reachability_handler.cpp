#include "app/network_reachability_handler.h"

#include "core/bus/app_messages.h"
#include "core/bus/message_pub_sub.h"
#include "engine/device/device.h"

namespace App
{

using namespace Lib::Engine;

void NetworkReachabilityHandler::Update()
{
    // Polled, so changes between two calls go unnoticed.
    const bool isUnreachable = Device::InternetReachability == NetworkReachability::NotReachable;
    // Publishes once per return: offline then online sends the message, online then online does
    // not. The flag starts as false, so a start with a connection sends nothing.
    if (std::exchange(_wasUnreachable, isUnreachable) && !isUnreachable)
        Lib::Basis::MessagePubSub::Instance().Publish<InternetBackFromUnreachableMessage>({});

    if (!_popup || _popup->IsShownOrInQueue() == isUnreachable)
        return;
    if (isUnreachable)
        _popup->Show();
    else
        _popup->Hide();
}

}
