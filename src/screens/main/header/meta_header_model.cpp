#include "screens/main/header/meta_header_model.h"

#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "app/settings_menu/settings_menu_modal_view.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "meta/currency/player_currency_service.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views::Header
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using namespace Routes;

static void RequestCurrency() { PublishMessage<Mechanic::Currency::RequestCurrencyMessage>(); }

static void LeaveSettingsRoute()
{
    if (ViewUtils::IsCurrentRoute<MetaSettingsRoute>())
        MetaFacade::Current().Router.GoToDefault({});
}

static Task<> ShowSettings()
{
    const auto setting = std::make_shared<Mechanic::Settings::View::SettingsMenuModalView::Setting>();
    setting->OnHiding().Add(&LeaveSettingsRoute);
    const auto hidden = setting->HiddenTask();
    setting->Show();

    // a window that is dropped never begins to hide
    if (!co_await hidden)
        LeaveSettingsRoute();
}

MetaHeaderModel::MetaHeaderModel()
{
    SubscribeAndFireWith(MetaFacade::Current().Router.CurrentRoute(), {this, &MetaHeaderModel::HandleCurrentRoute},
                         _unsubscriber);
    HearMessage<UpdateMetaHeadStateMessage>({this, &MetaHeaderModel::OnUpdateMetaHeadMessage}, _unsubscriber);
    HearMessage<MetaStore::UnfreezeCurrencyUpdateMessage>([](auto&) { RequestCurrency(); }, _unsubscriber);
    RequestCurrency();
}

MetaHeaderState MetaHeaderModel::StateFor(const IUIRoute* route) const
{
    using enum MetaHeaderState;
    if (auto* inventory = dynamic_cast<const MetaInventoryRoute*>(route))
        return inventory->KeepSubscreen && State.Value() == SubScreen ? SubScreen : Armor;
    if (dynamic_cast<const MetaClassSelectionRoute*>(route))
        return Class;
    if (dynamic_cast<const MetaStoreRoute*>(route))
        return Shop;
    if (dynamic_cast<const MetaLeagueRoute*>(route))
        return League;
    if (dynamic_cast<const MetaFriendsRoute*>(route))
        return Friends;
    if (dynamic_cast<const MetaItemImproveRoute*>(route))
        return ItemImprovement;
    return Hidden;
}

void MetaHeaderModel::HandleCurrentRoute(const RoutePtr& route)
{
    State.SetToggleValue(StateFor(route.get()));
    if (State.Value() == MetaHeaderState::ItemImprovement)
        SubScreenText.SetValue("{{inventory.upgrade}}");
    if (dynamic_cast<const MetaSettingsRoute*>(route.get()))
        ShowSettings().Forget();
}

void MetaHeaderModel::OnUpdateMetaHeadMessage(const UpdateMetaHeadStateMessage& message)
{
    State.SetToggleValue(message.HeaderState);
    if (message.HeaderState == MetaHeaderState::SubScreen)
        SubScreenText.SetValue(message.HeaderText);
}

void MetaHeaderModel::FireBack()
{
    if (State.Value() == MetaHeaderState::Main)
        return;

    auto& router = MetaFacade::Current().Router;
    if (State.Value() != MetaHeaderState::SubScreen)
        return router.GoTo(std::make_shared<MetaMainRoute>());

    const auto inventory = std::make_shared<MetaInventoryRoute>();
    inventory->SelectorIndex = -1;
    router.GoTo(inventory);
}

void Describe(EnumBuilder<MetaHeaderState>& values)
{
    values.Define({VALUE(Hidden), VALUE(Main), VALUE(Armor), VALUE(Shop), VALUE(League), VALUE(Settings),
                   VALUE(SubScreen), VALUE(Class), VALUE(Friends), VALUE(ItemImprovement)});
}

}
