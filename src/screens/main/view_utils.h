#pragma once

#include "engine/loop/fiber.h"
#include "engine/loop/streams/stream.h"
#include "engine/loop/task.h"
#include "ui/routing/ui_route.h"

#include <typeinfo>

namespace App::Client::Meta::Views
{

struct ViewUtils
{
    // All three end with the first main route from now on; the current one counts.
    static Lib::Engine::Stream<Lib::Engine::UI::Routing::RoutePtr> ReturnToMetaMainObservable();
    static Lib::Engine::Task<> ReturnToMetaMainTask();
    static Lib::Engine::Fiber ReturnToMetaMainEnumerator();

    // False outside the menus. A screen still runs while it fades out: it asks this before it changes the route.
    template <class TRoute>
    static bool IsCurrentRoute()
    {
        return IsCurrentRoute(typeid(TRoute));
    }

    // He only passes the current screen: on his way into a battle, or in the next frame to a crate.
    static bool MayLeadOn();

    // Also who is ready and waits for his squad, and on any screen.
    static bool SeeksBattle();

    // Something may open by itself: he stays on the current screen, and it covers no search for a battle, nor the films
    // before his first one.
    static bool MayInterrupt();

private:
    static bool IsCurrentRoute(const std::type_info& type);
};

}
