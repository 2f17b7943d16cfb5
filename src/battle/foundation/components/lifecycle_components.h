#pragma once

namespace Mechanic::Battle::Impl::Shared::Component::Lifecycle
{

struct TimelineComponent
{};

struct TimelineReferenceComponent
{};

struct Lifecycle
{};

struct DeactivationTimer
{};

struct TagActivateRequest
{};

struct TagActivated
{};

}
