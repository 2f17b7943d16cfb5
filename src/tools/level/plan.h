#pragma once

#include "battle/match/visibility/visibility_grid.h"
#include "engine/assets/content_folder.h"
#include "tools/level/canvas.h"
#include "tools/level/routes.h"

namespace App::Level
{

using Mechanic::Battle::Impl::Server::Visibility::BakedVisibility::VisibilityGrid;

// The playable area as the rules see it; docs/maps.md has the key. The source gives the colours of the spawn tables.
Canvas DrawPlan(const Layout& layout, const Routes& routes, const VisibilityGrid& grid,
                const Lib::Engine::IContentFolder& source);

}
