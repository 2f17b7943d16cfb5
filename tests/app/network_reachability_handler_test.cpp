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
    struct Popup final : NetworkReachabilityHandler::Popup
    {
        std::string Story;
        bool IsUp = false;
        EventList<> Hiding;

        bool IsShownOrInQueue() const override { return IsUp; }
        void Show() override { Story += "shown ", IsUp = true; }
        void Hide() override { Story += "hidden ", IsUp = false; }
        void HideWithoutDelay() override { Hide(); }
        EventList<>& OnHiding() override { return Hiding; }
        Task<bool> HiddenTask() override { co_return true; }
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
