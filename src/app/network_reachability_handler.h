#pragma once

#include "ui/modals/i_modal_setting.h"

#include <memory>

namespace App
{

// Shows a popup for as long as the device is offline, and tells the bus when it is back.
class NetworkReachabilityHandler
{
public:
    using Popup = Lib::Engine::UI::ModalWindows::IModalSetting;

    // none where nobody looks
    explicit NetworkReachabilityHandler(std::shared_ptr<Popup> popup) : _popup(std::move(popup)) {}

    void Update();

private:
    const std::shared_ptr<Popup> _popup;
    bool _wasUnreachable = false;
};

}
