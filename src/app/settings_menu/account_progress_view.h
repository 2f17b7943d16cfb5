/*
 * Declares the account card and the window for choosing between two accounts. The owner calls
 * Initialize with the data and a delegate; the card reports a click through it with its whole
 * account, and the window sits between its two cards and the owner so that one choice gets
 * through. The scene fills the Ref fields, and Describe names them to the engine.
 */
#pragma once

#include "app/settings_menu/names.h"
#include "config/items/item_slot.h"
#include "net/meta/protocol/social_link_api.h"

namespace App::Client::Meta::Views
{
class MetaIconView;
}

namespace Mechanic::Settings::View
{

using SocialLogin::Impl::Client::AccountProgressInfo;
using AccountChoice = Delegate<void(const AccountProgressInfo&)>;

// The card of one account. What this build can't read of it is left out.
class AccountProgressView final : public SceneBehaviour
{
public:
    // Must come before the card can be clicked, since it sets the delegate that OnClick calls.
    // With isCurrent the activity label says that the account is in use.
    void Initialize(const AccountProgressInfo& info, AccountChoice onSelected, bool isCurrent);

    static void Describe(TypeBuilder<AccountProgressView>& type);

private:
    void ShowItems();
    void ShowClass();
    void ShowLeague();
    void ShowLastActivity(bool isCurrent);
    void ShowLinks();
    // Passes a reference to the card's own copy, so a receiver that needs the account after the
    // call should copy it.
    void OnClick() { _selectAccount(_account); }

    Ref<TextLabel> _name;
    Ref<TextLabel> _class;
    Ref<Image> _classIcon;
    // Decides which slots the card shows; a slot that is missing here is skipped.
    Lib::Engine::Map<Battle::Impl::Shared::Configs::ItemSlot, Ref<App::Client::Meta::Views::MetaIconView>>
        _equippedItems;
    Ref<Image> _leagueIcon;
    Ref<TextLabel> _league;
    Ref<TextLabel> _leaguePoints;
    Ref<TextLabel> _softCurrency;
    Ref<TextLabel> _hardCurrency;
    Ref<TextLabel> _battlesPlayed;
    Ref<TextLabel> _lastTimeActivity;
    // Active just when the account has no links, so it never shows together with the three below.
    Ref<SceneNode> _socialNone;
    Ref<SceneNode> _socialFacebook;
    Ref<SceneNode> _socialGoogle;
    Ref<SceneNode> _socialApple;
    Ref<Button> _chooseButton;

    AccountChoice _selectAccount;
    AccountProgressInfo _account;
    Lib::Engine::Subscription _listener;
};

// Two accounts side by side. Only the first choice counts.
class SelectAccountProgressView final : public SceneBehaviour
{
public:
    void Initialize(const AccountProgressInfo& current, const AccountProgressInfo& other, AccountChoice onSelected);

    static void Describe(TypeBuilder<SelectAccountProgressView>& type);

private:
    // Receives the clicks of both cards; the account itself tells which one was chosen.
    void Select(const AccountProgressInfo& account);

    Ref<AccountProgressView> _currentAccount;
    Ref<AccountProgressView> _otherAccount;
    Ref<TextLabel> _info;

    AccountChoice _onSelected; // until the choice
};

}
