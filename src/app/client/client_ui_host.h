#pragma once

#include "ui/i_ui_host.h"

namespace App::Client
{

// Answers the UI framework from the client application and its facade of the moment.
class ClientUiHost final : public Lib::Engine::UI::IUiHost
{
public:
    bool CanHideLoading() const override;
    std::shared_ptr<Lib::Engine::UI::ModalWindows::IModalSetting>
    MakeConfirmation(std::string title, std::string text, Lib::Engine::Delegate<void()> confirmed) override;

    bool IsInMeta() const override;
    void JoinBattle(const std::string& host, std::uint32_t port, const std::string& battleId) override;
    void SwitchToNewMeta(const std::string& host, std::uint32_t port) override;
    void OpenTutorial() override;
    void Launch() override;
};

}
