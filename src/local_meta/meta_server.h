#pragma once

#include "engine/base/receiver.h"
#include "local_meta/routes/router.h"

namespace App::LocalMeta
{

// Stands in for the meta server. It needs the game's configs and its own types, and serves in the loop's posted work.
// What keeps it from starting is an Error with one clear line.
class MetaServer final : public Lib::Engine::Receiver
{
public:
    explicit MetaServer(const Options& options);

    std::uint16_t Port() const { return _web.Port(); }
    std::int64_t Commits() const { return _services.Database.Commits(); }

private:
    void AddFixture(const std::filesystem::path& file);
    void Serve(Lib::Engine::WebExchange exchange);

    // first, so that a port in use leaves the database alone
    Lib::Engine::WebServer _web;
    Services _services;
    Router _router{_services};
};

}
