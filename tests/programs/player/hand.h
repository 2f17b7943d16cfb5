#pragma once

#include "engine/base/vectors.h"
#include "engine/input/input_event.h"

#include <map>
#include <string>

namespace Walks
{

class Player;
class Target;
using Lib::Engine::Vector2;

// Does what a player does, by the queue that a window fills. Each call runs frames until the game has taken it in.
//
// Places are pixels from the bottom left, ways are units. Fingers count from 1. With --mouse the first one is the
// mouse, and the others stay touches.
class Hand
{
public:
    explicit Hand(Player& player) : _player(player) {}

    // Both wait until the target is at rest, and until a press there is no double tap. The second also until it is
    // interactable, and the topmost hit there.
    Vector2 AwaitRest(const Target& target) { return Await(target, false); }
    Vector2 AwaitReach(const Target& target) { return Await(target, true); }

    // These take a finger that is free.
    void Tap(Vector2 place);
    void Drag(Vector2 place, Vector2 way, double seconds);
    int FreeFinger() const;

    void Press(int finger, Vector2 place);
    void Move(int finger, Vector2 way, double seconds);
    void Release(int finger);

    void Type(const std::string& text);
    void Strike(Lib::Engine::Key key, double seconds);

private:
    Vector2 Await(const Target& target, bool mustBeInReach);
    Vector2& PlaceOf(int finger);
    void Send(int finger, Lib::Engine::InputKind ofTouch, Lib::Engine::InputKind ofMouse);

    Player& _player;
    std::map<int, Vector2> _fingers; // those that are down
};

}
