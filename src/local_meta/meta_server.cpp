#include "local_meta/meta_server.h"

#include "engine/base/folders.h"
#include "engine/base/random.h"
#include "local_meta/fixture.h"

namespace App::LocalMeta
{

using namespace Lib::Engine;

static WebServerSettings WebSettingsOf(const Options& options)
{
    return {.Address = options.Listen,
            .Port = options.Port,
            .LargestBody = 64 << 10,
            .TravelSeconds = 10,
            .Sockets = {.LargestMessage = 16 << 10, .MostUnsentBytes = 1 << 20, .SilentSeconds = 60}};
}

static Options WithDatabase(Options options)
{
    if (options.Database.empty())
        options.Database = CurrentFolders().PersistentData / "local_meta.db";
    return options;
}

MetaServer::MetaServer(const Options& options)
    : _web(WebSettingsOf(options), {this, &MetaServer::Serve}),
      _services(WithDatabase(options))
{
    if (options.Seed)
        Random::Reseed(*options.Seed);
    if (!options.Fixture.empty())
        _services.Database.Transact([&] { AddFixture(options.Fixture); });

    AddAccountRoutes(_router, _services);
    AddEconomyRoutes(_router, _services);
    AddSocialLinkRoutes(_router, _services);
    if (options.IsTesting)
        AddTestRoutes(_router, _services);
}

void MetaServer::AddFixture(const std::filesystem::path& file)
{
    for (auto& [listed, account] : ReadFixture(file))
    {
        if (_services.Credentials.AccountOfDevice(listed.Device))
            continue;
        _services.Accounts.Add(account);
        _services.Credentials.AddDevice(listed.Device, account.Uuid);
        if (listed.PrivateMetaData)
            _services.Accounts.SetPrivateMetaData(
                account.Uuid, Api::Protocol::Message::JsonSerializers::WriteRecord(*listed.PrivateMetaData));
    }
}

void MetaServer::Serve(WebExchange exchange) { exchange.Answer(_router.Answer(exchange.Request)); }

}
