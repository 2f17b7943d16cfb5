#include "engine/net/udp_handshake.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/sha.h>

#include <algorithm>
#include <cstddef>

namespace Lib::Engine
{

UdpProof MakeProof(const UdpRequest& request, std::string_view watchword)
{
    UdpProof proof;
    HMAC(EVP_sha256(), watchword.data(), static_cast<int>(watchword.size()),
         reinterpret_cast<const unsigned char*>(&request), offsetof(UdpRequest, Proof), proof.data(), nullptr);
    return proof;
}

bool Knows(const UdpRequest& request, std::string_view watchword)
{
    return watchword.empty() ||
           CRYPTO_memcmp(request.Proof.data(), MakeProof(request, watchword).data(), sizeof(UdpProof)) == 0;
}

bool UdpTickets::IsGood(const UdpTicket& ticket, const UdpAddress& address, Clock::time_point now) const
{
    const auto period = PeriodOf(now);
    return ticket == Make(address, period) || ticket == Make(address, period - 1);
}

UdpTicket UdpTickets::Make(const UdpAddress& address, std::int64_t period) const
{
    std::array<std::uint8_t, 30> known;
    std::memcpy(&known[0], _secret.Digits.data(), 16);
    std::memcpy(&known[16], &address.Host, 4);
    std::memcpy(&known[20], &address.Port, 2);
    std::memcpy(&known[22], &period, 8);

    std::array<std::uint8_t, SHA256_DIGEST_LENGTH> digest;
    SHA256(known.data(), known.size(), digest.data());
    UdpTicket ticket;
    std::copy_n(digest.begin(), ticket.size(), ticket.begin());
    return ticket;
}

}
