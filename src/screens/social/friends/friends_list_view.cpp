#include "screens/social/friends/friends_list_view.h"

#include "app/client/client_app.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine_support/localization/localized_component_extension.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::Friends
{

using namespace Lib::Engine;

// -- the rows

static FriendsElementView& RowOf(const ItemViewsHolder& holder)
{
    return *holder.Root().Node().FindComponent<FriendsElementView>();
}

void FriendsScrollAdapter::InitializeAdapter()
{
    Unmark();
    if (!IsInitialized())
        return Initialize();
    ResetItems(_data.Count());
    if (_data.Count() > 0)
        JumpTo(0);
}

void FriendsScrollAdapter::SetData(std::vector<FriendData> rows)
{
    if (rows == _data.Items())
        return;
    Unmark();
    CloseMenu();
    _data.Reset(std::move(rows));
}

void FriendsScrollAdapter::UpdateViewsHolder(ItemViewsHolder& holder)
{
    RowOf(holder).SetData(_data[holder.ItemIndex()]);
}

void FriendsScrollAdapter::OnItemClicked(ItemViewsHolder& holder)
{
    auto& row = RowOf(holder);
    if (holder.ItemIndex() == _indexHighlighted)
        return row.ChangePopupMenuState();

    CloseMenu();
    Mark(holder);
    row.SetPopupShown(true);
    _rowWithMenu = &row;
}

void FriendsScrollAdapter::OnPositionChanged(double)
{
    Unmark();
    CloseMenu();
}

void FriendsScrollAdapter::Mark(const ItemViewsHolder& holder)
{
    _indexHighlighted = holder.ItemIndex();
    _selection->SetSize(RectAxis::Horizontal, holder.Root().Size().x);
    _selection->SetSize(RectAxis::Vertical, holder.Root().Size().y);
    _selection->SetPosition(holder.Root().Position());
    _selection->Node().SetAsLastSibling();
    _selection->Node().SetActive(true);
}

void FriendsScrollAdapter::Unmark()
{
    _indexHighlighted = -1;
    _selection->Node().SetActive(false);
}

void FriendsScrollAdapter::CloseMenu()
{
    if (auto row = std::exchange(_rowWithMenu, nullptr))
        row->SetPopupShown(false);
}

// -- the tabs

void MetaFriendsTapView::ChangeState(bool isActive)
{
    _onState->SetActive(isActive);
    _offState->SetActive(!isActive);
}

void MetaFriendsTapView::UpdateCounter(const std::string& key, int count)
{
    Lib::Localization::SetLocalizedText(*_counterText, Wrapped(key), {{{"[AMOUNT]", std::to_string(count)}}});
}

static std::string_view ScreenNameOf(ContactType type)
{
    using Names = Statistics::Client::ScreenNames::Meta;
    switch (type)
    {
    case ContactType::Possible:
        return Names::FRIENDS_TAB_POSSIBLE;
    case ContactType::Request:
        return Names::FRIENDS_TAB_REQUESTS;
    case ContactType::Friend:
        return Names::FRIENDS_TAB_FRIENDS;
    }
    return "MetaFriendsTabUnknown";
}

void FriendsListView::Initialize(FriendsModel& model, CompositeDisposable& disposables)
{
    for (auto& tab : _tapSettings)
    {
        const auto choose = [type = tab.Key, choice = model.ContactsType] {
            ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNameOf(type));
            choice.SetValue(type);
        };
        auto& button = *tab.Value.TapButton->Node().FindComponent<Button>();
        Lib::Basis::AddListenerWith(button.OnClick(), choose, disposables);
    }
    UpdateCounters();
    _scrollAdapter->InitializeAdapter();
}

void FriendsListView::UpdateFriends(const std::vector<FriendData>& rows)
{
    _scrollAdapter->SetData(rows);
    UpdateCounters();
    _welcome->SetActive(rows.empty());
}

void FriendsListView::UpdateContactsType(const ContactType& type)
{
    for (auto& tab : _tapSettings)
    {
        tab.Value.TapButton->ChangeState(tab.Key == type);
        if (tab.Key == type)
            WriteKey(_welcomeText, tab.Value.WelcomeTextLocalizationKey);
    }
    UpdateCounters();
    _welcome->SetActive(FriendsModel::GetCountByContactType(type) == 0);

    // the place in one list means nothing in the next
    _scrollAdapter->SetPosition(0);
}

void FriendsListView::UpdateCounters()
{
    for (auto& tab : _tapSettings)
        tab.Value.TapButton->UpdateCounter(tab.Value.LocalizationKey, FriendsModel::GetCountByContactType(tab.Key));
}

void FriendsScrollAdapter::Describe(TypeBuilder<FriendsScrollAdapter>& type)
{
    type.Define<ListAdapter>({FIELD(_selection, .Required = true)});
}

void MetaFriendsTapView::Describe(TypeBuilder<MetaFriendsTapView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_onState, .Required = true), FIELD(_offState, .Required = true), FIELD(_counterText, .Required = true)});
    type.Needs<Button>();
}

void FriendsListView::TapSettings::Describe(TypeBuilder<TapSettings>& type)
{
    type.Define({FIELD(TapButton, .Required = true), FIELD(LocalizationKey), FIELD(WelcomeTextLocalizationKey)});
}

void FriendsListView::Describe(TypeBuilder<FriendsListView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_welcome, .Required = true),
        FIELD(_welcomeText, .Required = true),
        FIELD(_tapSettings),
        FIELD(_scrollAdapter, .Required = true),
    });
}

}
