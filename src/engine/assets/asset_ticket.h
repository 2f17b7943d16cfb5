#pragma once

#include "engine/assets/catalogue.h"

#include <string>

namespace Lib::Engine
{

// Names content by its key and loads it only when asked. In files it is the key's text.
//
// It holds at most one load, until Release. Copies name the same content and hold nothing.
class AssetTicket
{
public:
    AssetTicket() = default;
    explicit AssetTicket(std::string key) : _key(std::move(key)) {}

    AssetTicket(const AssetTicket& other) : _key(other._key) {}
    AssetTicket(AssetTicket&& other) noexcept : _key(std::move(other._key)), _load(std::exchange(other._load, {})) {}
    AssetTicket& operator=(AssetTicket other) noexcept;
    ~AssetTicket() = default;

    const std::string& Key() const { return _key; }
    bool HasKey() const { return !_key.empty(); }

    bool HasLoad() const { return _load.IsValid(); }

    // the held load; an invalid one without
    const PendingLoad<>& Handle() const { return _load; }

    // none until the load has succeeded
    Object* Asset() const { return _load.Result(); }

    // The held load, or a new one.
    template <class T>
    PendingLoad<T> Load()
    {
        if (!HasLoad())
            _load = Catalogue::Load<T>(_key);
        return _load.As<T>();
    }

    // without a load it does nothing
    void Release();

    bool operator==(const AssetTicket& other) const { return _key == other._key; }

private:
    friend struct TicketKey;

    std::string _key;
    PendingLoad<> _load;
};

template <class T>
class AssetTicketOf : public AssetTicket
{
public:
    using AssetTicket::AssetTicket;

    T* Asset() const { return Handle().template As<T>().Result(); }
    PendingLoad<T> Load() { return AssetTicket::Load<T>(); }
};

// Files and copies see the key alone.
extern const ListOps TicketKeyOps;

template <class Ticket>
inline constexpr TypeInfo TicketType{
    .Kind = TypeKind::Wrapper,
    .Size = sizeof(Ticket),
    .Element = TypePointer<std::string>,
    .Life = &Life<Ticket>,
    .List = &TicketKeyOps,
};

template <>
inline constinit TypeInfo TypeData<AssetTicket> = TicketType<AssetTicket>;

template <class T>
inline constinit TypeInfo TypeData<AssetTicketOf<T>> = TicketType<AssetTicketOf<T>>;

}

template <>
struct std::hash<Lib::Engine::AssetTicket>
{
    std::size_t operator()(const Lib::Engine::AssetTicket& ticket) const noexcept
    {
        return std::hash<std::string>()(ticket.Key());
    }
};
