#pragma once

#include "engine/base/delegate.h"

#include <cstdint>
#include <memory>
#include <string>

namespace Lib::Engine::UI
{

namespace ModalWindows
{

class IModalSetting;

}

// What the framework asks of the application around it.
class IUiHost
{
public:
    // The latest one made, for as long as it lives. Without any it is an InvalidOperationError.
    static IUiHost& Instance();

    // The scenes are loaded: is there something to show behind the loading screen?
    virtual bool CanHideLoading() const = 0;

    // A window, not yet shown, that asks before an action. Title and text may hold keys in double braces.
    virtual std::shared_ptr<ModalWindows::IModalSetting> MakeConfirmation(std::string title, std::string text,
                                                                          Delegate<void()> confirmed) = 0;

    // For the developers' connection window. The three after the first are called only in the meta game.
    virtual bool IsInMeta() const = 0;
    virtual void JoinBattle(const std::string& host, std::uint32_t port, const std::string& battleId) = 0;
    virtual void SwitchToNewMeta(const std::string& host, std::uint32_t port) = 0;
    virtual void OpenTutorial() = 0;

    // starts the client anew
    virtual void Launch() = 0;

protected:
    IUiHost();
    ~IUiHost();
    IUiHost(const IUiHost&) = delete;
    IUiHost& operator=(const IUiHost&) = delete;
};

}
