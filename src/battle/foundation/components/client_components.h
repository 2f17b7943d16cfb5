#pragma once

// What a client's world keeps of its own.
namespace Mechanic::Battle::Impl::Client::Component
{

struct TagDataFromServer
{};

struct PacketFrameComponent
{};

struct TagReplay
{};

struct ClientTime
{};

struct SmoothDelayedServerTime
{};

struct SmoothTransformDisabler
{};

struct TagClientSidePredicted
{};

struct ClientSideOnly
{};

struct JoystickEvent
{};

struct TargetingSpoilerTimers
{};

}
