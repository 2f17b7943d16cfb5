#pragma once

#include "meta/i_meta_host.h"

namespace App::Client::Meta
{

// Answers the meta services from the client application and its meta facade of the moment.
class ClientMetaHost final : public Mechanic::Meta::IMetaHost
{
public:
    static ClientMetaHost& Instance();

    void ShowMessage(const std::string& title, const std::string& text) override;
    void ShowRewards(const std::vector<Mechanic::Meta::Models::MetaLoot>& drops) override;
    void ShowMegacrateNotice(std::int32_t impressions, std::int32_t impressionsRequired) override;

    std::shared_ptr<const States::PlayerProfileState> FindProfileState() const override;
    std::shared_ptr<const States::LeagueState> FindLeagueState() const override;

    Shared::ABTesting::FeatureSwitcher Features() override;
    App::Notifications::INotificationManager& Notifications() override;
    bool IsMetaTutorialFinished() const override;

    bool CanReconnectToMeta() const override;
    void ReconnectToMeta() override;
};

}
