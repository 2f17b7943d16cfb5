#pragma once

#include "engine/base/guid.h"
#include "local_meta/storage/database.h"

namespace App::LocalMeta
{

// Secrets are stored and compared only so.
std::string HashOf(std::string_view secret);

// What proves that somebody is an account: the GUIDs of its devices, and the tokens that these are exchanged for.
class Credentials
{
public:
    // of the real clock
    static constexpr std::int32_t TokenSeconds = 24 * 3600;

    enum class TokenKind : std::int64_t
    {
        Request = 0,
        Socket = 1,
    };

    explicit Credentials(Database& database) : _database(database) {}

    void AddDevice(Lib::Engine::Guid device, Lib::Engine::Guid account);
    std::optional<Lib::Engine::Guid> AccountOfDevice(Lib::Engine::Guid device);

    std::string IssueToken(TokenKind kind, Lib::Engine::Guid account);
    // none for an expired one, or one of the other kind
    std::optional<Lib::Engine::Guid> AccountOfToken(TokenKind kind, std::string_view token);

private:
    Database& _database;
};

}
