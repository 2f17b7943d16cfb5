#pragma once

#include "engine/describe/type_builder.h"
#include "ui/routing/ui_route.h"

namespace Sample
{

using namespace Lib::Engine;

struct HomeRoute final : UI::Routing::IUIRoute
{
    static void Describe(TypeBuilder<HomeRoute>& type) { type.Define<IUIRoute>({}); }
};

// the other routes, and the views of all
void RegisterScreenTypes(TypeTable& types);

}
