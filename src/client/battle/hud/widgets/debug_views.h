#pragma once

#include "client/battle/hud/hud_names.h"
#include "engine/loop/fiber.h"

#include <memory>

namespace Lib::Net
{
class IConnector;
}

namespace App::Client::Battle::Views
{

// Holds the developers' controls. It hides itself, and nothing in the game shows it again.
class DebugPanel final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<DebugPanel>& type);

private:
    void OnCreated() override;
};

// Drops the battle's connection for ten seconds.
class DebugDisconnectView final : public SceneBehaviour
{
public:
    static void InitConnector(std::weak_ptr<Lib::Net::IConnector> connector) { _connector = std::move(connector); }

    static void Describe(TypeBuilder<DebugDisconnectView>& type);

private:
    void OnCreated() override;
    void OnClick() { StartFiber(*this, DisconnectAndWait(10)); }
    static Lib::Engine::Fiber DisconnectAndWait(float seconds);

    Ref<Button> DisconnectButton;

    static inline std::weak_ptr<Lib::Net::IConnector> _connector;
};

}
