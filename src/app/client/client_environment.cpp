#include "app/client/client_environment.h"

#include "app/login/facade_builder.h"
#include "config/app_settings/install_guid_provider.h"
#include "meta/social_login/social_login_storage.h"

namespace App::Client
{

using Lib::Engine::Guid;

static Guid PlayerGuidOf(Guid installGuid)
{
    const auto links = Mechanic::SocialLogin::Storage::SocialLoginInfo::Instance();
    return links->IsLinked() ? links->GetSocialGuid() : installGuid;
}

ClientEnvironment::ClientEnvironment(NetworkHolder& network)
    : _installGuid(Settings::InstallGuidProvider::GetInstallGuid()),
      _playerGuid(PlayerGuidOf(_installGuid)),
      _network(network)
{}

ClientEnvironment::~ClientEnvironment() = default;

Lib::Scene::FacadePtr ClientEnvironment::InitFacade(Shared::ABTesting::ABTestingContext& abContext)
{
    _facadeBuilder = std::make_unique<FacadeBuilder>(_playerGuid, _network, abContext);
    return _facadeBuilder->CreateMetaFacade(nullptr, false);
}

void ClientEnvironment::Dispose()
{
    if (_facadeBuilder)
        _facadeBuilder->Dispose();
}

}
