#pragma once

#include "screens/names.h"

namespace App::Client::Meta::Views::MetaStore
{

// Plays its sound for everything that the store has sold, on whichever screen.
class PurchaseSound final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<PurchaseSound>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void Play();

    AudioKey* _audioKey = nullptr;
    Unsubscriber _unsubscriber;
};

}
