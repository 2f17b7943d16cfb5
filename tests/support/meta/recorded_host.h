/*
 * Plays the application's part towards the meta services and turns their calls for a message, a
 * reward or a reconnect into lines. These go through Record, which stores the line and then raises
 * an event, so a listener can react at once. Questions about the player are answered through
 * pointers that the services set and clear, while feature flags and the tutorial answer come from
 * plain fields. Notifications give no lines; their times are kept by group.
 */
#pragma once

#include "config/ab/ab_testing_context.h"
#include "meta/i_meta_host.h"
#include "meta/notifications/i_notification_manager.h"
#include "meta/states/league_state.h"
#include "meta/states/player_profile_state.h"
#include "net/meta/protocol/meta_loot.h"

#include <map>

namespace Mechanic::Meta::Testing
{

// Stands for the application around the meta services, and keeps a record of all that happens to one player:
//
//   request CurrencyRequest
//   state Currency soft 100 hard 5 loot 0
//   message LeagueRewardFailed stage_2
//   host message {{title}}
class RecordedHost final : public IMetaHost, public App::Notifications::INotificationManager
{
public:
    using Group = App::Notifications::NotificationGroupEnum;

    std::vector<std::string> Lines;
    Lib::Engine::EventList<const std::string&> Recorded;

    App::Client::Shared::ABTesting::ABTestingContext Flags;
    std::map<Group, std::vector<Lib::Engine::DateTime>> Scheduled;
    bool IsTutorialFinished = true;

    // those of the services that exist now
    const StateProperty<States::PlayerProfileState>* Profile = nullptr;
    const StateProperty<States::LeagueState>* Leagues = nullptr;

    void Record(const std::string& line)
    {
        // Stored first, so a listener finds the line already in Lines. The event passes the
        // caller's string and not the stored element, which a further Record from a listener could
        // move in memory.
        Lines.push_back(line);
        Recorded.Raise(line);
    }

    void ShowMessage(const std::string& title, const std::string& text) override
    {
        Record("host message " + title + " " + text);
    }

    void ShowRewards(const std::vector<Models::MetaLoot>& drops) override
    {
        // Only the number of drops is kept: two of them give "host rewards 2".
        Record(Lib::Engine::Format("host rewards {0}", drops.size()));
    }

    void ShowMegacrateNotice(std::int32_t impressions, std::int32_t impressionsRequired) override
    {
        Record(Lib::Engine::Format("host megacrate {0} of {1}", impressions, impressionsRequired));
    }

    std::shared_ptr<const States::PlayerProfileState> FindProfileState() const override
    {
        // Reads the state anew at each call, so the answer follows the services. Without services
        // it is null.
        return Profile ? Profile->Value() : nullptr;
    }

    std::shared_ptr<const States::LeagueState> FindLeagueState() const override
    {
        return Leagues ? Leagues->Value() : nullptr;
    }

    App::Client::Shared::ABTesting::FeatureSwitcher Features() override
    {
        return App::Client::Shared::ABTesting::FeatureSwitcher(Flags);
    }

    INotificationManager& Notifications() override { return *this; }
    bool IsMetaTutorialFinished() const override { return IsTutorialFinished; }
    // Holds from the constructor of the test's MetaServices to the end of its destructor, which
    // set and clear the pointer.
    bool CanReconnectToMeta() const override { return Profile != nullptr; }
    void ReconnectToMeta() override { Record("host reconnect"); }

    void RemoveByGroup(Group group) override { Scheduled.erase(group); }
    void Schedule(Group group, const std::string&, Lib::Engine::DateTime time) override
    {
        // The first time for a group creates its list, and later ones are added behind it until
        // RemoveByGroup drops them all. The text isn't kept.
        Scheduled[group].push_back(time);
    }
    bool NotificationEnabled() const override { return true; }
};

}
