#pragma once

#include <variant>

// The area on the ground that warns of an ability while it is prepared. It grows from its smallest to its largest size.
namespace Mechanic::Battle::Impl::Shared::Configs
{

struct CastingSpoilerCircle
{
    float Radius = 0;

    // `preparation` from 0 to 1
    void LerpValues(const CastingSpoilerCircle& min, const CastingSpoilerCircle& max, float preparation);
};

struct CastingSpoilerBox
{
    float Height = 0;
    float Width = 0;

    void LerpValues(const CastingSpoilerBox& min, const CastingSpoilerBox& max, float preparation);
};

struct CastingSpoilerRingSegment
{
    float MaxRadius = 0;
    float MinRadius = 0;
    float Angle = 0; // in degrees

    void LerpValues(const CastingSpoilerRingSegment& min, const CastingSpoilerRingSegment& max, float preparation);
};

// one of any shape; empty for an ability without a warning
using ICastingSpoiler =
    std::variant<std::monostate, CastingSpoilerCircle, CastingSpoilerBox, CastingSpoilerRingSegment>;

}
