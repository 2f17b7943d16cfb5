/*
 * Finds the account behind a device or a token by the SHA-256 hash of the secret. A token's text
 * leaves IssueToken once and can't be read back from the database; its row holds the hash, the
 * kind, the account and the end.
 */
#include "local_meta/storage/credentials.h"

#include "core/basis/hash_utils.h"
#include "engine/base/error.h"

#include <chrono>
#include <openssl/rand.h>
#include <openssl/sha.h>

namespace App::LocalMeta
{

using Lib::Engine::Guid;

// In whole seconds. The ends of tokens are stored and compared after a restart too, which a steady
// clock wouldn't allow.
static std::int64_t RealNow() { return std::chrono::system_clock::to_time_t(std::chrono::system_clock::now()); }

static std::optional<Guid> AccountIn(const std::optional<Database::Row>& row)
{
    return row ? Guid::TryParse(row->Text(0)) : std::nullopt;
}

std::string HashOf(std::string_view secret)
{
    std::uint8_t digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const std::uint8_t*>(secret.data()), secret.size(), digest);
    return Lib::Basis::ToHexString(digest);
}

void Credentials::AddDevice(Guid device, Guid account)
{
    _database.Run("INSERT INTO logins VALUES (?, ?)", {HashOf(device.ToString()), account.ToString()});
}

std::optional<Guid> Credentials::AccountOfDevice(Guid device)
{
    return AccountIn(_database.First("SELECT account FROM logins WHERE hash = ?", {HashOf(device.ToString())}));
}

std::string Credentials::IssueToken(TokenKind kind, Guid account)
{
    std::uint8_t bytes[32];
    // Without a 1 the bytes can't be relied on to be random, so no token is made of them.
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        throw Lib::Engine::IoError("The system has no random numbers.");

    auto token = Lib::Basis::ToHexString(bytes);
    // Each new token clears away those that have ended. The bounds here and in AccountOfToken fit
    // together: one issued at second 1000 ends at 87400, is good through 87399, and may be deleted
    // from 87400 on.
    _database.Run("DELETE FROM tokens WHERE expires_at <= ?", {RealNow()});
    _database.Run("INSERT INTO tokens VALUES (?, ?, ?, ?)",
                  {HashOf(token), std::to_underlying(kind), account.ToString(), RealNow() + TokenSeconds});
    return token;
}

std::optional<Guid> Credentials::AccountOfToken(TokenKind kind, std::string_view token)
{
    return AccountIn(_database.First("SELECT account FROM tokens WHERE hash = ? AND kind = ? AND expires_at > ?",
                                     {HashOf(token), std::to_underlying(kind), RealNow()}));
}

}
