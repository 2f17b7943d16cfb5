#include "screens/main/profile/profile_and_name_presenter.h"

#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "config/game_config/game_config.h"
#include "config/meta/player_icon_config.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "meta/profile/profile_messages.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using Mechanic::Profile::Model::CharacterProfile;

void ProfileAndNameModel::OnEnabled()
{
    SubscribeAndFireWith(MetaFacade::Current().GetStateProperty<States::PlayerProfileState>(),
                         {this, &ProfileAndNameModel::OnProfileState}, _subscription);
}

void ProfileAndNameModel::OnProfileState(const std::shared_ptr<States::PlayerProfileState>& state)
{
    _profileProperty.SetValue(state->Profile.value_or(CharacterProfile::Empty()));
}

void ProfileAndNameModel::ShowMetaProfile()
{
    MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaProfileRoute>());
}

void ProfileAndNameModel::Refresh() { PublishMessage<Mechanic::Profile::Messages::RequestPlayerProfileMessage>(); }

void ProfileAndNamePresenter::StartImpl()
{
    if (_profileButton)
        AddListenerWith(_profileButton->OnClick(), {&Model(), &ProfileAndNameModel::ShowMetaProfile}, DisposeOnDestroy);
}

void ProfileAndNamePresenter::SubscribeToState(CompositeDisposable& disposables)
{
    const Delegate<void(const CharacterProfile&)> show(this, &ProfileAndNamePresenter::ShowProfile);
    disposables.Add(ToObservable(Model().Profile()).Subscribe(show));
}

void ProfileAndNamePresenter::ShowProfile(const CharacterProfile& profile)
{
    _name->SetCaption(profile.Name);
    if (_genderIcon)
        _genderIcon->SetSprite(Deref(Mechanic::Meta::CurrentConfig().PlayerIconConfig).GetIcon(&profile));
}

void ProfileAndNamePresenter::Describe(TypeBuilder<ProfileAndNamePresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_name, .Required = true), FIELD(_genderIcon), FIELD(_profileButton)});
}

}
