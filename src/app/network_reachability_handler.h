#pragma once

#include <memory>
#include <string_view>

namespace App
{

// Tells the player that he has no network, until it is hidden.
class INoNetworkPopup
{
public:
    static constexpr std::string_view TextKey = "message.popup.no_network.text";

    virtual ~INoNetworkPopup() = default;

    virtual bool IsShownOrQueued() const = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

// Shows that popup for as long as the device is offline, and tells the bus when it is back.
class NetworkReachabilityHandler
{
public:
    // none where nobody looks
    explicit NetworkReachabilityHandler(std::shared_ptr<INoNetworkPopup> popup) : _popup(std::move(popup)) {}

    void Update();

private:
    const std::shared_ptr<INoNetworkPopup> _popup;
    bool _wasUnreachable = false;
};

}
