#pragma once

// Marks and timers of what a client shows.
namespace Mechanic::Battle::Impl::Client::Component
{

struct TagCameraTarget
{};

struct TagHiddenByVisibilitySystem
{};

struct TagStatsAttached
{};

struct TagHasChildComponent
{};

struct ParentComponent
{};

struct LootIconViewShiftComponent
{};

struct DestroyAfterFadeOutRequest
{};

struct DestroyAfterFadeOutTimer
{};

}
