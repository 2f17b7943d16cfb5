#pragma once

#include "meta/names.h"
#include "net/meta/protocol/friends_api.h"
#include "screens/names.h"
#include "ui/modals/a_animated_modal_setting.h"

namespace App::Client::Meta::Views
{
class ContactView;
}

namespace App::Client::Meta::Views::Squads
{

// Who invites the player into his squad, and the player's answer.
class SquadInvitationModalView final : public SceneBehaviour
{
public:
    enum class ShowResult
    {
        Accept = 0,
        Reject = 1,
        Close = 2
    };

    // Its window tells the server each answer; closing it, also by the back key, refuses.
    class Setting final : public UI::ModalWindows::AAnimatedModalSetting<SquadInvitationModalView>
    {
    public:
        Setting(Lib::Engine::Guid inviteUuid, Mechanic::Meta::Models::FriendData friendData)
            : _inviteUuid(inviteUuid),
              _friendData(std::move(friendData))
        {}

        // none while it waits for one, and when something else has taken the window away
        const std::optional<ShowResult>& Result() const { return _result; }
        void Answer(ShowResult result);

        void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    private:
        std::string BlueprintName() const override { return "SquadInvitationModalView"; }
        void InitView(SquadInvitationModalView& view) override { view.Init(Shared(), _friendData); }
        void FinalizeView(SquadInvitationModalView& view) override { view.TearDown(); }

        Lib::Engine::Guid _inviteUuid;
        Mechanic::Meta::Models::FriendData _friendData;
        std::optional<ShowResult> _result;
    };

    void Init(std::shared_ptr<Setting> setting, const Mechanic::Meta::Models::FriendData& friendData);

    void TearDown() { _setting.reset(); }

    void Accept() { _setting->Answer(ShowResult::Accept); }
    void Reject() { _setting->Answer(ShowResult::Reject); }
    void CloseModal() { _setting->Answer(ShowResult::Close); }

    static void Describe(TypeBuilder<SquadInvitationModalView>& type);

private:
    Ref<ContactView> _inviter;
    std::shared_ptr<Setting> _setting;
};

}
