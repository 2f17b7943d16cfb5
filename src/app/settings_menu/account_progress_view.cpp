/*
 * Fills the card of one account and the window that sets two such cards side by side.
 * AccountProgressView::Initialize keeps a copy of the account first, because the Show methods it
 * then calls read that copy rather than an argument. A click on a card hands the copy to the
 * delegate given to Initialize. In SelectAccountProgressView both cards lead to Select, which
 * passes the first choice on to its caller and drops later ones. Ids that the current config can't
 * resolve hide their part of the card instead of failing.
 */
#include "app/settings_menu/account_progress_view.h"

#include "app/views/meta_icon_view.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/league_config.h"
#include "core/basis/rfc3339_date_time.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "meta/names.h"
#include "meta/social_login/social_login_storage.h"

namespace Mechanic::Settings::View
{

using namespace Lib::Engine;
using namespace Lib::Localization;
using Meta::CurrentConfig;
using SocialLogin::Storage::GetSocialToSocialGuid;

// none for a text that is no time; 0 for one in the future
static std::optional<TimeSpan> TimeSince(std::string_view time)
{
    try
    {
        // A device clock that runs 5 seconds behind the stored time would give -5 seconds; the max
        // turns that into zero, so no negative count reaches the label.
        return std::max(DateTime::UtcNow() - Lib::Basis::RFC3339DateTime::Parse(time).Utc(), TimeSpan());
    }
    catch (const ArgumentError&)
    {
        // A text that can't be parsed must not break the whole card; ShowLastActivity hides its
        // label for it unless the account is the current one.
        return std::nullopt;
    }
}

// Can be called again on the same card: the account, the delegate and the click listener are
// replaced, and the parts that were hidden for the former account are switched anew.
void AccountProgressView::Initialize(const AccountProgressInfo& info, AccountChoice onSelected, bool isCurrent)
{
    _account = info;
    _selectAccount = std::move(onSelected);
    // The former subscription goes before the new one is added, so a click after a second
    // Initialize still reports once.
    _listener.Dispose();
    _listener = _chooseButton->OnClick().Add({this, &AccountProgressView::OnClick});

    _name->SetCaption(info.Name);
    _softCurrency->SetCaption(std::to_string(info.SoftCurrency));
    _hardCurrency->SetCaption(std::to_string(info.HardCurrency));
    _battlesPlayed->SetCaption(std::to_string(info.BattlesPlayed));
    ShowItems();
    ShowClass();
    ShowLeague();
    ShowLastActivity(isCurrent);
    ShowLinks();
}

// Goes by the slots the scene has icons for, not by the items of the account, so an item in a slot
// without an icon is not shown.
void AccountProgressView::ShowItems()
{
    for (auto& [slot, icon] : _equippedItems)
    {
        // The account's items are keyed by the slot's name in lower case, hence the formatting and
        // lowering before the lookup.
        auto* uid = _account.EquippedItems.Find(ToLower(Format("{0}", slot)));
        // Three cases end in a null item and a hidden icon: no entry for the slot, an empty uid,
        // and a uid the config doesn't know.
        auto* item = uid && !uid->empty() ? CurrentConfig().Items->GetItemConfigByMetaUid(*uid) : nullptr;
        icon->Node().SetActive(item != nullptr);
        if (item)
            icon->Init(*item);
    }
}

// An empty or unknown class hides both the label and the icon. They are switched on or off on each
// call, so nothing of a former account stays visible.
void AccountProgressView::ShowClass()
{
    auto* config = _account.Class.empty() ? nullptr : CurrentConfig().Classes->GetPlayerClassByMetaUid(_account.Class);
    _class->Node().SetActive(config != nullptr);
    _classIcon->Node().SetActive(config != nullptr);
    if (!config)
        return;

    SetLocalizedKey(*_class, config->NameKey());
    _classIcon->SetSprite(config->SquareIcon);
}

// The points are shown even when no league is found for them; the league's name and icon then go
// together.
void AccountProgressView::ShowLeague()
{
    _leaguePoints->SetCaption(std::to_string(_account.LeaguePoints));

    // The lookup takes the highest points besides the present ones, so both must be filled in the
    // account for the league to come out right.
    auto* league =
        CurrentConfig().LeagueConfig->GetLeagueState(_account.LeaguePoints, _account.LeaguePointsMax).CurrentLeague;
    _league->Node().SetActive(league != nullptr);
    _leagueIcon->Node().SetActive(league != nullptr);
    if (!league)
        return;

    SetLocalizedText(*_league, league->GetName());
    _leagueIcon->SetSprite(league->Icon);
}

// The current account gets a fixed label whatever its stored time says. Another account shows its
// age, or no label when the time can't be read.
void AccountProgressView::ShowLastActivity(bool isCurrent)
{
    const auto age = TimeSince(_account.LastTimeActivity);
    _lastTimeActivity->Node().SetActive(isCurrent || age);
    if (isCurrent)
        return SetLocalizedKey(*_lastTimeActivity, "settings.social_login.progress.currently_active.label");
    if (!age)
        return;

    const auto show = [&](const char* text, int count) {
        SetLocalizedText(*_lastTimeActivity, text, NamedParameters{{"[COUNT]", std::to_string(count)}});
    };
    // Just the largest unit that isn't zero is told: 2 days and 5 hours give 2 days, 5 hours and
    // 40 minutes give 5 hours. Below an hour it is minutes, so 40 seconds give 0 minutes.
    if (age->Days() > 0)
        show("{{settings.social_login.progress.last_activity_days_ago}}", age->Days());
    else if (age->Hours() > 0)
        show("{{settings.social_login.progress.last_activity_hours_ago}}", age->Hours());
    else
        show("{{settings.social_login.progress.last_activity_minutes_ago}}", age->Minutes());
}

void AccountProgressView::ShowLinks()
{
    using SocialLogin::Model::SocialService;
    // The links are worked out from the account's own data, not from the login state of this
    // device, so the same code serves the other account too.
    const auto links = GetSocialToSocialGuid(_account);
    _socialNone->SetActive(links.IsEmpty());
    _socialFacebook->SetActive(links.Contains(SocialService::Facebook));
    _socialGoogle->SetActive(links.Contains(SocialService::Google));
    _socialApple->SetActive(links.Contains(SocialService::Apple));
}

void SelectAccountProgressView::Initialize(const AccountProgressInfo& current, const AccountProgressInfo& other,
                                           AccountChoice onSelected)
{
    // an account without a link can't be reached again once it is left
    SetLocalizedText(
        *_info, GetSocialToSocialGuid(current).IsEmpty()
                    ? "{{settings.social_login.progress.text}} {{settings.social_login.progress.warning_if_not_saved}}"
                    : "{{settings.social_login.progress.text}}");

    // Arms the choice: Select does nothing until this is set, and a new Initialize allows one more
    // choice.
    _onSelected = std::move(onSelected);
    _currentAccount->Initialize(current, {this, &SelectAccountProgressView::Select}, true);
    _otherAccount->Initialize(other, {this, &SelectAccountProgressView::Select}, false);
}

void SelectAccountProgressView::Select(const AccountProgressInfo& account)
{
    // The delegate is taken out before it is called. A second click, or a click that comes while
    // the handler runs, finds it empty and is ignored, so two accounts can't both be chosen.
    if (const auto onSelected = std::exchange(_onSelected, nullptr))
        onSelected(account);
}

void AccountProgressView::Describe(TypeBuilder<AccountProgressView>& type)
{
    // The item icons are the one field not marked as required; ShowItems just loops over what is
    // there, while the other fields are used without a check.
    type.Define<SceneBehaviour>({
        FIELD(_name, .Required = true),
        FIELD(_class, .Required = true),
        FIELD(_classIcon, .Required = true),
        FIELD(_equippedItems),
        FIELD(_leagueIcon, .Required = true),
        FIELD(_league, .Required = true),
        FIELD(_leaguePoints, .Required = true),
        FIELD(_softCurrency, .Required = true),
        FIELD(_hardCurrency, .Required = true),
        FIELD(_battlesPlayed, .Required = true),
        FIELD(_lastTimeActivity, .Required = true),
        FIELD(_socialNone, .Required = true),
        FIELD(_socialFacebook, .Required = true),
        FIELD(_socialGoogle, .Required = true),
        FIELD(_socialApple, .Required = true),
        FIELD(_chooseButton, .Required = true),
    });
}

void SelectAccountProgressView::Describe(TypeBuilder<SelectAccountProgressView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_currentAccount, .Required = true),
        FIELD(_otherAccount, .Required = true),
        FIELD(_info, .Required = true),
    });
}

}
