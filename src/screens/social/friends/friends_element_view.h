#pragma once

#include "screens/social/friends/friends_model.h"

namespace Lib::Engine
{
class Sprite;
}

namespace App::Client::Meta::Views
{
class ContactView;
}

namespace App::Client::Meta::Views::Friends
{

// A contact's row. A tap opens its menu: what can be done with him depends on what he is to the player. While the
// server still changes that, he can only be looked at.
class FriendsElementView final : public SceneBehaviour
{
public:
    void SetData(const FriendData& data);

    void SetPopupShown(bool isShown);
    void ChangePopupMenuState();

    static void Describe(TypeBuilder<FriendsElementView>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void RefreshButtons();

    void OnGreenButton();
    void OnRedButton();

    void SendFriendRequest();
    void AcceptFriendRequest();
    void RejectFriendRequest();
    void RemoveFriend();
    void InviteToSquad();
    void ShowProfile();

    void ReportClick(std::string_view action) const;

    Ref<ContactView> _contact;
    Ref<SceneNode> _popupMenu;
    Ref<Button> _greenButton;
    Ref<Button> _blueButton;
    Ref<Button> _redButton;
    Ref<TextLabel> _greenButtonText;
    Ref<TextLabel> _redButtonText;

    FriendData _data;
    Unsubscriber _unsubscriber;
};

}
