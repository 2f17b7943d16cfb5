#include "app/network_reachability_handler.h"

#include "core/bus/app_messages.h"
#include "core/bus/message_pub_sub.h"
#include "engine/device/device.h"

#include <gtest/gtest.h>

namespace App
{

using namespace Lib::Engine;

TEST(Reachability, ShowsOnePopupAndTellsOnceForEachTimeOffline)
{
    struct Popup final : INoNetworkPopup
    {
        std::string Story;
        bool IsUp = false;

        bool IsShownOrQueued() const override { return IsUp; }
        void Show() override { Story += "shown ", IsUp = true; }
        void Hide() override { Story += "hidden ", IsUp = false; }
    };
    auto popup = std::make_shared<Popup>();
    NetworkReachabilityHandler handler(popup);
    Lib::Basis::MessagePubSub::Reset();
    Lib::Basis::MessagePubSub::Instance().Subscribe<InternetBackFromUnreachableMessage>(
        [popup](auto&) { popup->Story += "back "; });

    const auto online = Device::InternetReachability;
    for (bool isOnline : {true, false, false, true, true, false, true})
    {
        Device::InternetReachability = isOnline ? online : NetworkReachability::NotReachable;
        handler.Update();
    }
    EXPECT_EQ(popup->Story, "shown back hidden shown back hidden ");
}

}
