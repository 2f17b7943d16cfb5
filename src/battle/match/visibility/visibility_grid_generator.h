#pragma once

#include "battle/match/visibility/visibility_grid.h"

namespace Mechanic::Battle::Impl::Server::Visibility::BakedVisibility
{

struct VisibilityGridGenerator
{
    // Bakes the loaded scenes' 3D colliders of bushes and buildings into a grid on a new node. On the way it moves the
    // buildings' colliders to their layers and gives them their building's id.
    static VisibilityGrid& Generate();
};

struct VisibilityGridProvider
{
    // the scene's own, or else a new one
    static VisibilityGrid& GetVisibilityGrid();
};

}
