#include "tests/programs/player/hand.h"

#include "engine/input/input.h"
#include "engine/scene/node_paths.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/graphic.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/controls/pointers.h"
#include "engine/ui/controls/selectable.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/target.h"

#include <fmt/format.h>
#include <glm/geometric.hpp>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

constexpr double reachLimit = 5;

// longer than a tick of the battle, which otherwise sees no press at all
constexpr double tapSeconds = 0.15;

// A thing is at rest that has moved no further than these units in so many frames.
constexpr float restingWay = 0.25f;
constexpr int restingFrames = 2;

template <class Handler>
bool HaveSameHandler(const SceneNode& first, const SceneNode& second)
{
    auto* handler = first.FindComponentAbove<Handler>().Get();
    return handler && handler == second.FindComponentAbove<Handler>().Get();
}

// A label takes no hits itself: the hit that counts for it is that of its button, row or panel.
bool CountsFor(const SceneNode& hit, const SceneNode& wanted)
{
    if (wanted.FindComponentAbove<Selectable>())
        return HaveSameHandler<Selectable>(hit, wanted);
    return IsWithin(hit, wanted) || IsWithin(wanted, hit) || HaveSameHandler<IClickHandler>(hit, wanted) ||
           HaveSameHandler<IPressHandler>(hit, wanted) || HaveSameHandler<IDragHandler>(hit, wanted);
}

Obstacle ObstacleToReaching(const SceneNode& node, Vector2 place)
{
    if (auto control = node.FindComponentAbove<Selectable>(); control && !control->TakesInput())
        return PathOf(control->Node()) + " is disabled";
    auto hit = TopmostHit(place);
    if (!hit)
        return "nothing takes a hit at the centre of " + PathOf(node);
    if (!CountsFor(hit->Node(), node))
        return fmt::format("{} lies on top of {}", PathOf(hit->Node()), PathOf(node));
    return {};
}

}

Vector2 Hand::Await(const Target& target, bool mustBeInReach)
{
    Vector2 restingPlace{0, 0};
    int rested = -1;
    _player.WaitUntil(reachLimit, [&]() -> Obstacle {
        const Sight sight;
        Obstacle obstacle;
        const auto place = target.Point(sight, obstacle);
        if (!place)
        {
            rested = -1;
            return obstacle;
        }

        if (rested < 0 || distance(*place, restingPlace) > restingWay * Canvas::PixelsPerUnit())
        {
            restingPlace = *place;
            rested = 0;
        }
        if (rested++ < restingFrames)
            return "it is still moving";
        if (Pointers::IsMeantForAnother(*place))
            return "it would be a double tap";
        return mustBeInReach && !target.IsPlace() ? ObstacleToReaching(target.Only(sight), *place) : Obstacle();
    });
    return restingPlace;
}

void Hand::Tap(Vector2 place)
{
    const int finger = FreeFinger();
    Press(finger, place);
    _player.Wait(tapSeconds);
    Release(finger);
}

void Hand::Drag(Vector2 place, Vector2 way, double seconds)
{
    const int finger = FreeFinger();
    Press(finger, place);
    Move(finger, way, seconds);
    Release(finger);
}

int Hand::FreeFinger() const
{
    int finger = 1;
    while (_fingers.contains(finger))
        ++finger;
    return finger;
}

void Hand::Press(int finger, Vector2 place)
{
    if (!_fingers.emplace(finger, place).second)
        Fail(fmt::format("finger {} is down already", finger));
    Send(finger, InputKind::TouchBegan, InputKind::MouseDown);
    _player.RunFrame();
}

void Hand::Move(int finger, Vector2 way, double seconds)
{
    const auto from = PlaceOf(finger);
    const double start = _player.Time.Now();
    for (double part = 0; part < 1;)
    {
        // each frame gets the place of the moment at which it will begin
        part = std::min((_player.Time.Now() + WalkTime::FrameSeconds - start) / seconds, 1.0);
        PlaceOf(finger) = from + way * Canvas::PixelsPerUnit() * float(part);
        Send(finger, InputKind::TouchMoved, InputKind::MouseMoved);
        _player.RunFrame();
    }
}

void Hand::Release(int finger)
{
    Send(finger, InputKind::TouchEnded, InputKind::MouseUp);
    _fingers.erase(finger);
    _player.Settle();
}

void Hand::Type(const std::string& text)
{
    if (!Input::IsEnteringText())
        Fail("no field is being edited");
    Input::QueueText(text);
    _player.Settle();
}

void Hand::Strike(Key key, double seconds)
{
    Input::Queue({.Kind = InputKind::KeyDown, .Key = key});
    _player.RunFrame();
    _player.Wait(seconds);
    Input::Queue({.Kind = InputKind::KeyUp, .Key = key});
    _player.Settle();
}

Vector2& Hand::PlaceOf(int finger)
{
    const auto found = _fingers.find(finger);
    if (found == _fingers.end())
        Fail(fmt::format("finger {} is not down", finger));
    return found->second;
}

void Hand::Send(int finger, InputKind ofTouch, InputKind ofMouse)
{
    const bool isMouse = _player.Setting.UsesMouse && finger == 1;
    if (isMouse && ofMouse == InputKind::MouseDown)
        Input::Queue({.Kind = InputKind::MouseMoved, .Position = PlaceOf(finger)});
    Input::Queue({.Kind = isMouse ? ofMouse : ofTouch, .Finger = finger, .Position = PlaceOf(finger)});
}

}
