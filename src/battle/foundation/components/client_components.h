#pragma once

#include <cstdint>

// What a client's world keeps of its own.
namespace Mechanic::Battle::Impl::Client::Component
{

// Decoded from a packet. It lives until the next frame begins.
struct TagDataFromServer
{};

// the frame of that packet; of important events its number
struct PacketFrameComponent
{
    std::int32_t Value;
};

// On the own fighter's server data while it is predicted. A new state from the server takes it away.
struct TagReplay
{};

// when the predicted state holds, on the client's clock
struct ClientTime
{
    double Value;
};

// the moment of the battle at which all but the own fighter are drawn
struct SmoothDelayedServerTime
{
    float Value;
};

// a view that moves with the node it is attached to
struct SmoothTransformDisabler
{};

// the own fighter's view
struct TagClientSidePredicted
{};

// an event that prediction has fired
struct ClientSideOnly
{};

struct JoystickEvent
{};

// On the own fighter's server data while he aims; times on the client's clock.
struct TargetingSpoilerTimers
{
    float ShowTargetingSpoilerTime;
    float HideTargetingSpoilerTime;
    float StartRotatingTime; // towards the automatic aim
};

}
