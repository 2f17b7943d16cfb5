#pragma once

#include "core/bus/reactive_property.h"
#include "meta/states/player_profile_state.h"
#include "screens/names.h"
#include "ui/views/stateful_ui_component.h"

namespace App::Client::Meta::Views
{

class ProfileAndNameModel final : public UI::IUIComponentModel, public Lib::Engine::Receiver
{
public:
    using CharacterProfile = Mechanic::Profile::Model::CharacterProfile;

    // the empty one for an account that has none yet
    const Lib::Basis::IReadOnlyReactiveProperty<CharacterProfile>& Profile() const { return _profileProperty; }

    void ShowMetaProfile();
    // asks the meta server again
    void Refresh();

    void OnEnabled() override;
    void OnDisabled() override { _subscription.UnsubscribeAll(); }
    void Dispose() override {}

private:
    void OnProfileState(const std::shared_ptr<States::PlayerProfileState>& state);

    Lib::Basis::ReactiveProperty<CharacterProfile> _profileProperty{CharacterProfile::Empty()};
    Unsubscriber _subscription;
};

// The badge with the player's name.
class ProfileAndNamePresenter final : public UI::StatefulUIComponent<ProfileAndNameModel>
{
public:
    static void Describe(TypeBuilder<ProfileAndNamePresenter>& type);

private:
    std::shared_ptr<ProfileAndNameModel> CreateModel() override { return std::make_shared<ProfileAndNameModel>(); }
    void StartImpl() override;
    void SubscribeToState(Lib::Engine::CompositeDisposable& disposables) override;

    void ShowProfile(const ProfileAndNameModel::CharacterProfile& profile);

    Ref<TextLabel> _name;
    Ref<Image> _genderIcon;     // may be none
    Ref<Button> _profileButton; // none where a route button leads there, which the queue can block
};

}
