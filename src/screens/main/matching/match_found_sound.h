#pragma once

#include "screens/names.h"

namespace Mechanic::Matching::Messages
{
struct TransitionMessage;
}

namespace App::Client::Meta::Views
{

// Plays its sound when a battle is found, on whichever screen the player is.
class MatchFoundSound final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<MatchFoundSound>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void Play(const Mechanic::Matching::Messages::TransitionMessage&);

    AudioKey* _audioKey = nullptr;
    Unsubscriber _unsubscriber;
};

}
