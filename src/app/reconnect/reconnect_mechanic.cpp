/*
 * Answers connection events by telling the handlers and, after a loss, by connecting again behind
 * a popup. Battles join through GetPlayerEntrypoint, and leave when their PlayerReconnect is
 * disposed.
 */
#include "app/reconnect/reconnect_mechanic.h"

#include "ui/modals/message_views.h"

namespace Mechanic::Reconnect::Impl::Client
{

using namespace Lib::Engine;
using namespace UI::ModalWindows;

void PlayerReconnect::ThrowDisconnect()
{
    if (auto connector = _connector.lock())
        connector->Disconnect(true);
}

void PlayerReconnect::Dispose()
{
    // The delegate is emptied before it runs, so a second Dispose, as from the destructor, does
    // nothing.
    if (auto dispose = std::exchange(_dispose, nullptr))
        dispose();
}

ReconnectMechanic::ReconnectMechanic() : _popupSetting(std::make_shared<InformPopupModalView::ReconnectingSetting>()) {}

std::unique_ptr<PlayerReconnect> ReconnectMechanic::GetPlayerEntrypoint(Handlers handlers)
{
    if (_connector.expired())
        throw Error("No connector in reconnect mechanic");

    _handlers.insert(_handlers.end(), handlers.begin(), handlers.end());
    // The reference to the list is good only while the mechanic lives, so the handle is asked
    // first.
    return std::make_unique<PlayerReconnect>(_connector, [handle = Handle(), &all = _handlers, handlers] {
        if (handle.Find())
            for (auto* handler : handlers)
                std::erase(all, handler);
    });
}

void ReconnectMechanic::HandleConnected()
{
    _reConnectCounter = 0;
    // Walks a copy, since a handler may join or leave during its call.
    for (auto* handler : Handlers(_handlers))
        handler->HandleConnect();

    AModalSetting::Hide<InformPopupModalView::ConnectingSetting>();
    _popupSetting->Hide();
}

void ReconnectMechanic::HandleDisconnected(bool isReconnectNeeded)
{
    // Losses one to five in a row find the counter at 0 to 4 and reconnect; the sixth finds 5 and
    // gives up. Handlers get false in that case too.
    const bool isReconnect = isReconnectNeeded && _reConnectCounter < MOST_ATTEMPTS;
    for (auto* handler : Handlers(_handlers))
        handler->HandleDisconnect(isReconnect);

    if (!isReconnectNeeded)
        return;

    if (!isReconnect)
    {
        _popupSetting->Hide();
        SimpleModalView::Tell(std::make_shared<SimpleModalView::ServerNotFoundSetting>(),
                              {this, &ReconnectMechanic::Abandon})
            .Forget();
        return;
    }

    // that of the last loss may still wait for its end, which would take this one away
    if (_reConnectCounter == 0)
        _popupSetting->HideWithoutDelay();
    _popupSetting->Show();
    // Counted before Connect, so that a failure reported at once already finds this attempt
    // included.
    _reConnectCounter++;
    if (auto connector = _connector.lock())
        connector->Connect();
}

void ReconnectMechanic::HandleLatency(int latencyRate)
{
    for (auto* handler : Handlers(_handlers))
        handler->HandleLatency(latencyRate);
}

void ReconnectMechanic::Dispose()
{
    // Emptied first, so that no handler hears of the disconnect below.
    _handlers.clear();
    if (auto connector = _connector.lock())
        connector->Disconnect(false);
}

}
