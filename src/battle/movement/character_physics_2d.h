#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/physics2d/collision_scene2d.h"

#include <cstdint>
#include <optional>

// Moves round characters through the level. Includes no system: the client predicts its own fighter by the same
// code and needs equal bits.
namespace Lib::Engine::Physics
{

// One character, placed and stepped as often as its owner likes.
class CharacterPhysics2D
{
public:
    // longer than this is a movement
    static constexpr float MINIMUM_TRASLATION = 1e-5f;
    // Casts use a circle that is smaller by this.
    static constexpr float SKIN = 0.03f;

    Vector2 Position;
    // achieved by the last step
    Vector2 ActualVelocity{0, 0};

    // The layer decides what stops it. A hit that is flatter than the sliding angle, in degrees, costs no speed.
    CharacterPhysics2D(float radius, int layer, Vector2 position, float slidingAngle);

    // Out of what it overlaps, to the desired position, then along the velocity.
    void Update(float dt, Vector2 desiredVelocity);
    // only the last of these
    void ApplyVelocity(float dt, Vector2 desiredVelocity);

    // without a collision test
    void Teleport(Vector2 position);
    // with the next Update
    void MoveTo(Vector2 desiredPosition) { _desiredPosition = desiredPosition; }

    bool IsStuck() const;

    // What a character of this radius would first meet on its way.
    static std::optional<Hit2D> CircleCastSkinned(Vector2 position, float colliderRadius, Vector2 delta,
                                                  std::int32_t collisionMask);

private:
    void GetOutOfCollisions();

    // Returns how far it came.
    Vector2 TranslateWithCollisions(Vector2 delta);

    float _radius;
    float _slidingAngle;
    std::int32_t _collisionMask;
    Vector2 _desiredPosition;
};

}
