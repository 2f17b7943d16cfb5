#pragma once

#include "engine/base/function_ref.h"
#include "engine/base/vectors.h"

#include <cstdint>
#include <map>
#include <optional>

namespace Rehearsal
{

// What the client of this process knows of its battle. Server data lives for one frame, so Look after each.
class BattleSight
{
public:
    using Vector2 = Lib::Engine::Vector2;

    enum class Kind
    {
        Fighter,
        Monster,
        Chest,
        Loot,
        Other
    };

    struct Thing
    {
        std::uint32_t Identity = 0;
        BattleSight::Kind Kind = Kind::Other;
        Vector2 Position{0, 0};
        std::optional<std::int32_t> Team{};
        bool IsAlive = false;
        bool IsAstral = false;
        std::int32_t Health = 0;
        double SeenAt = 0;
    };

    void Look();

    // the world runs
    bool IsInBattle() const { return _isInBattle; }
    // a snapshot has come since the frame before
    bool HasNews() const;
    // none before the first snapshot, and once it is gone
    const Thing* Find(std::uint32_t identity) const;
    const Thing* Own() const { return Find(_own); }
    // the nearest to the own fighter
    const Thing* Nearest(Lib::Engine::FunctionRef<bool(const Thing&)> fits) const;

    // It can be hit, and is of no own team. Chests count.
    bool IsEnemy(const Thing& thing) const;

    // of the next safe circle
    Vector2 SafeCentre() const { return _safeCentre; }

private:
    std::map<std::uint32_t, Thing> _things;
    std::uint32_t _own = 0;
    Vector2 _safeCentre{0, 0};
    bool _isInBattle = false;
};

}
