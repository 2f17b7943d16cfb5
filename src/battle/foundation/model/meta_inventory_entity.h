#pragma once

#include "engine/base/checked.h"

#include <cstdint>
#include <functional>
#include <string>

// What all things in a player's own inventory have in common. They are values: a copy outlives its inventory.
namespace Mechanic::Inventory::Model
{

struct IMetaInventoryElement
{
    bool IsViewed = false; // no longer marked as new
};

template <class T>
struct AMetaInventoryElementWithConfig : IMetaInventoryElement
{
    const T* Config = nullptr;

    explicit AMetaInventoryElementWithConfig(const T* config) : Config(config) {}

    const std::string& MetaUid() const { return Lib::Engine::Deref(Config).MetaUid; }
};

// One with an id and a level. Comparisons leave out whether it was viewed.
template <class T>
struct AMetaInventoryEntityWithConfig : AMetaInventoryElementWithConfig<T>
{
    std::uint32_t Id = 0; // from the meta server
    std::int32_t Level = 1;
    bool IsBlocked = false; // how screens show it

    bool IsOwned() const { return Id != 0; }

    // whatever their levels
    bool EntitiyEquals(const AMetaInventoryEntityWithConfig& other) const
    {
        return Id == other.Id && IsBlocked == other.IsBlocked && this->Config == other.Config;
    }

    std::size_t GetHashCode() const { return std::size_t(Id) * 397 ^ std::hash<const T*>()(this->Config); }

protected:
    AMetaInventoryEntityWithConfig(std::uint32_t id, const T* config, bool isBlocked)
        : AMetaInventoryElementWithConfig<T>(config),
          Id(id),
          IsBlocked(isBlocked)
    {}

    bool EqualsInternal(const AMetaInventoryEntityWithConfig& other) const
    {
        return EntitiyEquals(other) && Level == other.Level;
    }
};

}
