#pragma once

namespace Mechanic::Battle::Impl::Shared::Component::Trigger
{

struct RepeaterTimer
{};

struct ConeSpreadEmitter
{};

struct TriggerHitsLimiter
{};

struct TriggerHitsLimits
{
    static constexpr int InnerCapacity = 4;
};

struct ShapeContactSettings
{};

struct TagCollisionTriggerTarget
{};

}
