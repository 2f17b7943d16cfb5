#pragma once

#include "engine/base/vectors.h"
#include "engine/input/key.h"

#include <set>

namespace Rehearsal
{

// A player's means in battle. Calls only queue input: the next frame takes it in. All is let go at the end.
class IBattleControls
{
public:
    using Vector2 = Lib::Engine::Vector2;

    virtual ~IBattleControls() = default;

    // until the next call; zero stands still
    virtual void Walk(Vector2 direction) = 0;

    // once in each frame of a blow, and then its end; the way leads to the enemy
    virtual void HoldAttack(Vector2 way) = 0;
    virtual void ReleaseAttack() = 0;
};

// They know eight directions, and leave aiming to the server.
class Keys final : public IBattleControls
{
public:
    using Key = Lib::Engine::Key;

    ~Keys() override;

    void Walk(Vector2 direction) override;
    void HoldAttack(Vector2) override { Set(Key::Space, true); }
    void ReleaseAttack() override { Set(Key::Space, false); }

    void Set(Key key, bool isDown);

private:
    std::set<Key> _down;
};

}
