#pragma once

#include "app/scenes/i_scene_facade.h"
#include "config/ab/ab_testing_context.h"
#include "engine/base/guid.h"

namespace App
{
class NetworkHolder;
}

namespace App::Client
{

class FacadeBuilder;

// One run of the client: who it is, and its connections.
class ClientEnvironment final : public Lib::Engine::Disposable
{
public:
    // An install id of the settings that is no GUID is a FormatError.
    explicit ClientEnvironment(NetworkHolder& network);
    ~ClientEnvironment() override;

    Lib::Engine::Guid InstallId() const { return _installGuid; }

    // Begins the login, and gives the first meta facade. The environment must outlive all facades that follow.
    Lib::Scene::FacadePtr InitFacade(Shared::ABTesting::ABTestingContext& abContext);

    // from then on
    FacadeBuilder& Builder() const { return *_facadeBuilder; }

    void Dispose() override;

private:
    const Lib::Engine::Guid _installGuid;
    const Lib::Engine::Guid _playerGuid;
    NetworkHolder& _network;
    std::unique_ptr<FacadeBuilder> _facadeBuilder;
};

}
