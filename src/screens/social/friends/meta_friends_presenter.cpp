#include "screens/social/friends/meta_friends_presenter.h"

#include "app/client/client_app.h"
#include "config/app_settings/build_values.h"
#include "config/meta/screen_names.h"
#include "core/basis/string_extension.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "meta/friends/friends_messages.h"
#include "screens/meta_access.h"
#include "screens/social/info_popup.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::Friends
{

using namespace Lib::Engine;
using namespace Mechanic::Friends::Messages;
using Lib::Basis::AddListenerWith;
using Settings::BuildValues;
using Self = MetaFriendsPresenter;

static constexpr std::size_t CodeLength = 8;
static constexpr const char* TAG_COPIED = "friends.popup.id_copied_to_clipboard.text";

void MetaFriendsPresenter::Init(const std::shared_ptr<Routes::MetaFriendsRoute>&)
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(Statistics::Client::ScreenNames::Meta::FRIENDS);
}

void MetaFriendsPresenter::AwakeImpl()
{
    const auto showCode = [label = _ownCodeText](const std::string& code) { WriteValue(label, code); };
    DisposeOnDestroy.Add(Lib::Basis::ToObservable(Model().PublicCode).Subscribe(showCode));

    AddListenerWith(_copyButton->OnClick(), {this, &Self::CopyCode}, DisposeOnDestroy);
    AddListenerWith(_shareButton->OnClick(), {this, &Self::ShareGame}, DisposeOnDestroy);
    AddListenerWith(_addButton->OnClick(), {this, &Self::AddFriendByCode}, DisposeOnDestroy);
    AddListenerWith(_codeField->OnValueChanged(), {this, &Self::OnPlayerInput}, DisposeOnDestroy);
    _addButton->SetInteractable(false);
    ShowPart(_shareButton, Device::ShareSheet && *BuildValues::AppLink);

    _listView->Initialize(Model(), DisposeOnDestroy);
}

void MetaFriendsPresenter::SubscribeToState(CompositeDisposable& disposables)
{
    const Delegate<void(const ContactType&)> onType(_listView.Get(), &FriendsListView::UpdateContactsType);
    const Delegate<void(const std::vector<FriendData>&)> onPlayers(_listView.Get(), &FriendsListView::UpdateFriends);
    disposables.Add(Model().ContactsType.Subscribe(onType));
    disposables.Add(Model().Players().Subscribe(onPlayers));
}

bool MetaFriendsPresenter::IsValidPublicCode(std::string_view code) { return ToCharacters(code).size() == CodeLength; }

void MetaFriendsPresenter::OnPlayerInput(const std::string& text)
{
    _addButton->SetInteractable(IsValidPublicCode(Trim(text)));
}

void MetaFriendsPresenter::AddFriendByCode()
{
    // a copied code easily brings a blank along
    if (const std::string code(Trim(_codeField->Content())); IsValidPublicCode(code))
        PublishMessage<OfferFriendshipMessage>({code, FriendsRequestType::ByPublicId});
    _codeField->SetContent("");
}

void MetaFriendsPresenter::CopyCode()
{
    Lib::Basis::CopyToClipboard(Model().PublicCode);
    ShowInfoPopup("", Translated(TAG_COPIED), _warningIcon);
}

void MetaFriendsPresenter::ShareGame() { Device::ShareSheet(std::string(SUBJECT), BuildValues::AppLink); }

void MetaFriendsPresenter::Describe(TypeBuilder<MetaFriendsPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_warningIcon, .Required = true),
        FIELD(_shareButton, .Required = true),
        FIELD(_addButton, .Required = true),
        FIELD(_ownCodeText, .Required = true),
        FIELD(_copyButton, .Required = true),
        FIELD(_codeField, .Required = true),
        FIELD(_listView, .Required = true),
    });
}

}
