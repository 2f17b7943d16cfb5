#pragma once

#include "engine/loop/streams/stream.h"
#include "meta/a_meta_service.h"
#include "meta/profile/profile_messages.h"
#include "meta/states/player_profile_state.h"

namespace Mechanic::Profile::Impl::Client::Entrypoint
{

// The player's name, figure and region. An account without a valid profile gets a random one.
class PlayerProfile final : public Meta::AMetaService
{
public:
    explicit PlayerProfile(Meta::Requests& requests);

    const Meta::StateProperty<Meta::States::PlayerProfileState>& StateProperty() const { return _stateProperty; }

    // At once and with every notification of the state. Empty before the first answer.
    Lib::Engine::Stream<std::string> Region() const;

    void Invalidate() override;

    // The state changes with the answer.
    void UpdatePlayerProfile(const Model::CharacterProfile& profile);

private:
    void OnResponse(const Meta::Response& response) override;

    void SetGender(const Messages::SetMetaProfileGenderMessage& message);
    void ShowProfile();

    Meta::OwnedState<Meta::States::PlayerProfileState> _stateProperty;
    std::optional<Model::CharacterProfile> _ownProfile;                  // none before the first answer
    std::optional<Battle::Model::BattleViewType::PlayerType> _triedType; // shown in place of its own
    bool _profileAutoUpdateRequested = false;
};

}
