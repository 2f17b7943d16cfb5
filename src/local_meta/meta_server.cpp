#include "local_meta/meta_server.h"

#include "engine/base/folders.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/posted_work.h"
#include "local_meta/fixture.h"
#include "local_meta/routes/routes.h"
#include "local_meta/social/chat.h"

namespace App::LocalMeta
{

using namespace Lib::Engine;

static WebServerSettings WebSettingsOf(const Options& options)
{
    // a test's player may stand still for a while, to have his picture taken
    const double silentSeconds = options.IsTesting ? 600 : 60;
    return {.Address = options.Listen,
            .Port = options.Port,
            .LargestBody = 64 << 10,
            .TravelSeconds = 10,
            .Sockets = {.LargestMessage = 16 << 10, .MostUnsentBytes = 1 << 20, .SilentSeconds = silentSeconds}};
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

    AddAccountRoutes(_router, _services, _battles);
    AddEconomyRoutes(_router, _services);
    AddSocialLinkRoutes(_router, _services);
    AddFriendRoutes(_router, _friends);
    AddQueueRoutes(_router, _queue, _battles, _squads);
    AddFleetRoutes(_router, _fleet, _battles);
    if (options.IsTesting)
        AddTestRoutes(_router, _services, _sockets, _queue, _squads);
    AddChat(_sockets, _services);
    LookAfterTimeOuts();
}

void MetaServer::RunUntil(const std::function<bool()>& isOver)
{
    for (double last = Clock::RealNow(); !isOver();)
    {
        WaitForPostedWork(0.1);
        const double now = Clock::RealNow();
        RunFrame(now - std::exchange(last, now));
    }
}

void MetaServer::LookAfterTimeOuts()
{
    _nextLook.After(0.5, {this, &MetaServer::LookAfterTimeOuts});
    _services.Transact([&] {
        _fleet.DropLate();
        _queue.DropExpired();
        _lobby.DropExpired();
        _squads.RemoveAbsent();
    });
}

// Whom a fixture lists has been led through the menus already, unless it says otherwise.
static Mechanic::Profile::Model::PrivateMetaData DataOfGuidedPlayer()
{
    using enum Mechanic::Profile::Model::TutorialScript;
    Mechanic::Profile::Model::PrivateMetaData data;
    for (auto script : {Items, League, Battle, Finish})
        data.TutorialState.SetScriptState(script, Mechanic::Profile::Model::TutorialScriptState::Completed);
    return data;
}

void MetaServer::AddFixture(const std::filesystem::path& file)
{
    auto entries = ReadFixture(file);
    std::vector<const FixtureEntry*> added;
    for (auto& entry : entries)
    {
        auto& [listed, account] = entry;
        if (_services.Credentials.AccountOfDevice(listed.Device))
            continue;
        added.push_back(&entry);
        _services.Accounts.Add(account);
        _services.Credentials.AddDevice(listed.Device, account.Uuid);
        if (!listed.SignIn.empty())
            LinkToSignIn(_services, account, listed.SignIn);
        _services.Accounts.SetPrivateMetaData(account.Uuid, Api::Protocol::Message::JsonSerializers::WriteRecord(
                                                                listed.PrivateMetaData.value_or(DataOfGuidedPlayer())));
    }
    for (auto* entry : added)
        for (auto [devices, areFriends] : {std::pair(&entry->Listed.Friends, true), {&entry->Listed.Asks, false}})
            for (auto device : *devices)
                _friends.Link(entry->Made.Uuid, _services.Credentials.AccountOfDevice(device).value(), areFriends);
}

void MetaServer::Serve(WebExchange exchange)
{
    if (exchange.Request.WantsSocket && exchange.Request.Target.starts_with("/socket/websocket"))
        _sockets.Accept(std::move(exchange));
    else
        exchange.Answer(_router.Answer(exchange.Request));
}

}
