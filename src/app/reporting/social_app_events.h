#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/scene/scene_behaviour.h"

namespace App::Reporting
{

// Tells the device's social network, if it has one, of each start, each return from a pause and each purchase. Outside
// a client it destroys itself.
class FacebookInitializer final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<FacebookInitializer>& type);

private:
    void OnCreated() override;
    void OnPaused(bool isPaused) override;
    void OnDestroyed() override { _unsubscriber.UnsubscribeAll(); }

    Lib::Basis::Unsubscriber _unsubscriber;
};

}
