#pragma once

#include "screens/names.h"
#include "ui/elements/control_companions.h"
#include "ui/modals/base_modal_setting.h"
#include "ui/modals/modal_view.h"

namespace App::Client::Meta::Views
{

class DiscordModalSetting final : public UI::ModalWindows::ModalSetting
{
    std::string BlueprintName() const override { return "DiscordPromoModalView"; }
};

// Thanks the player when he comes back from his second battle, and invites him to the game's community.
struct DiscordPopupUserMessage
{
    static bool NeedToShow();
    // ends with its window
    static Fiber TryShow();
};

// Opens the community's page. In a build that names none, its node is off.
class CommunityLinkButton final : public UI::Elements::AButtonAction
{
public:
    void OnClick() override;

    static void Describe(TypeBuilder<CommunityLinkButton>& type);

private:
    void OnCreated() override;
};

}
