#pragma once

#include "app/meta/meta_services.h"
#include "tests/support/meta/recorded_host.h"

namespace Mechanic::Meta::Testing
{

// The menus' services without any screen. Their states and messages go into the host's record.
class MetaServices final : public Lib::Engine::Receiver, public App::Client::Meta::MetaServices
{
public:
    MetaServices(Api::IHttpClient& client, Lib::Net::Channel::ChannelClientProvider& channels, RecordedHost& host);
    ~MetaServices();

    // what a screen would still show
    std::string LastSpeaker; // the public code of another player
    Lib::Engine::Guid LastInvite;

    // The seven states without which the menus don't open have arrived. The record says "ready" then.
    bool IsReady() const { return _missingStates.empty(); }

private:
    void HearCommands();
    void RecordStates();
    void RecordMessages();
    void RecordCompany();

    template <class TMessage>
    void On(std::function<void(const TMessage&)> handler);
    template <class TState>
    void RecordState(std::string name, const StateProperty<TState>& state);
    template <class TMessage>
    void RecordMessage(std::string name);

    RecordedHost& _host;
    std::set<std::string> _missingStates{"Profile",    "Inventory",   "Currency",   "League",
                                         "BattlePass", "Leaderboard", "MicroLeague"};
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
