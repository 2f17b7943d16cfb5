#pragma once

// What a client tells the device's install attribution. On a device without one they do nothing.

#include "core/bus/unsubscriber.h"
#include "engine/scene/scene_behaviour.h"

namespace App::Reporting
{

// Starts the service.
class AppsFlyerObject final : public Lib::Engine::SceneBehaviour
{
public:
    // without them: the build's
    std::string devKey;
    std::string appID;

    bool isDebug = false;
    bool getConversionData = false; // it is only logged

    static void Describe(Lib::Engine::TypeBuilder<AppsFlyerObject>& type);

private:
    void OnStarted() override;
};

// Reports the first registration and each purchase.
class AppsFlyerWrapper final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AppsFlyerWrapper>& type);

private:
    void OnCreated() override;
    void OnDestroyed() override { _unsubscriber.UnsubscribeAll(); }

    Lib::Basis::Unsubscriber _unsubscriber;
};

}
