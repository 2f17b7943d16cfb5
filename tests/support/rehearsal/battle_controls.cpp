#include "tests/support/rehearsal/battle_controls.h"

#include "engine/input/input.h"

#include <glm/geometric.hpp>

namespace Rehearsal
{

using namespace Lib::Engine;

Keys::~Keys()
{
    while (!_down.empty())
        Set(*_down.begin(), false);
}

void Keys::Walk(Vector2 direction)
{
    // the sine of half the angle between two directions
    const float least = 0.383f * glm::length(direction);
    Set(Key::D, direction.x > least);
    Set(Key::A, direction.x < -least);
    Set(Key::W, direction.y > least);
    Set(Key::S, direction.y < -least);
}

void Keys::Set(Key key, bool isDown)
{
    if (isDown ? _down.insert(key).second : _down.erase(key) > 0)
        Input::Queue({.Kind = isDown ? InputKind::KeyDown : InputKind::KeyUp, .Key = key});
}

}
