#include "engine/assets/asset_ticket.h"

namespace Lib::Engine
{

struct TicketKey
{
    static void* Find(const void* ticket, std::size_t& count)
    {
        count = 1;
        return &static_cast<AssetTicket*>(const_cast<void*>(ticket))->_key;
    }
};

const ListOps TicketKeyOps{nullptr, &TicketKey::Find};

AssetTicket& AssetTicket::operator=(AssetTicket other) noexcept
{
    // the load of a key that stays goes on
    if (_key != other._key || other.HasLoad())
    {
        Release();
        _load = std::exchange(other._load, {});
    }
    _key = std::move(other._key);
    return *this;
}

void AssetTicket::Release()
{
    if (HasLoad())
        _load.Release();
    _load = {};
}

}
