#pragma once

#include "app/meta/meta_routes.h"

namespace App::Client::Meta::Routes
{

// The first screen of a stay in the menus. None: the default one.
RoutePtr RouteAfterLoading(const MetaLoadingRoute& loading, bool isMatchResultProgressEnabled);

}
