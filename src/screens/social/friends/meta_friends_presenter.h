#pragma once

#include "app/meta/meta_routes.h"
#include "screens/social/friends/friends_list_view.h"

namespace Lib::Engine
{
class InputField;
}

namespace App::Client::Meta::Views::Friends
{

// The friends screen: the player's own code, a field for that of another one, and his contacts.
class MetaFriendsPresenter final : public UI::StatefulUIComponent<FriendsModel>,
                                   public UI::Routing::IUIRouteView<Routes::MetaFriendsRoute>
{
public:
    static constexpr std::string_view SUBJECT = "Look what i've got!";

    void Init(const std::shared_ptr<Routes::MetaFriendsRoute>& route) override;

    static bool IsValidPublicCode(std::string_view code);

    static void Describe(TypeBuilder<MetaFriendsPresenter>& type);

private:
    std::shared_ptr<FriendsModel> CreateModel() override { return std::make_shared<FriendsModel>(); }
    void AwakeImpl() override;
    void SubscribeToState(Lib::Engine::CompositeDisposable& disposables) override;

    void OnPlayerInput(const std::string& text);
    void AddFriendByCode();
    void CopyCode();
    void ShareGame();

    Ref<Lib::Engine::Sprite> _warningIcon;
    Ref<Button> _shareButton;
    Ref<Button> _addButton;
    Ref<TextLabel> _ownCodeText;
    Ref<Button> _copyButton;
    Ref<Lib::Engine::InputField> _codeField;
    Ref<FriendsListView> _listView;
};

}
