#pragma once

#include "config/ab/feature_switcher.h"
#include "meta/names.h"
#include "net/meta/protocol/meta_loot.h"

#include <cstdint>
#include <string>
#include <vector>

namespace App::Client::Meta::States
{

struct LeagueState;
struct PlayerProfileState;

}

namespace App::Notifications
{

class INotificationManager;

}

namespace Mechanic::Meta
{

// All that the meta services ask of the application around them. It outlives them.
class IMetaHost
{
public:
    virtual ~IMetaHost() = default;

    // A popup. Both texts may have keys in double braces.
    virtual void ShowMessage(const std::string& title, const std::string& text) = 0;

    // The reward screen with these as one box, without its chest and cards.
    virtual void ShowRewards(const std::vector<Models::MetaLoot>& drops) = 0;

    // The notice at the top. It is skipped while nothing can show one.
    virtual void ShowMegacrateNotice(std::int32_t impressions, std::int32_t impressionsRequired) = 0;

    // none outside the menus
    virtual std::shared_ptr<const States::PlayerProfileState> FindProfileState() const = 0;
    virtual std::shared_ptr<const States::LeagueState> FindLeagueState() const = 0;

    virtual App::Client::Shared::ABTesting::FeatureSwitcher Features() = 0;
    virtual App::Notifications::INotificationManager& Notifications() = 0;
    virtual bool IsMetaTutorialFinished() const = 0;

    // The battle to which the player went last in this run of the client. He goes there again only when he asks for
    // one. Forgotten when he is to be led back.
    std::string LastBattle;

    // What last season has given the player, until he is told. The server says it only once, and he may fight first.
    std::vector<Models::MetaLoot> UntoldLoot;

    // Logs in anew, with new services. Only in the menus.
    virtual bool CanReconnectToMeta() const = 0;
    virtual void ReconnectToMeta() = 0;
};

}
