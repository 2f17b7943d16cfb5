#pragma once

#include "screens/names.h"
#include "ui/routing/ui_route.h"

namespace App::Client::Meta::Routes
{
struct MetaMainRoute;
}

namespace App::Client::Meta::Views
{

// The main screen. A route that asks for a battle joins the queue, but not again when the player goes back to it.
class MainMetaPresenter final : public SceneBehaviour, public UI::Routing::IUIRouteView<Routes::MetaMainRoute>
{
public:
    void Init(const std::shared_ptr<Routes::MetaMainRoute>& route) override;

    static void Describe(TypeBuilder<MainMetaPresenter>& type);

private:
    std::shared_ptr<Routes::MetaMainRoute> _queuedRoute;
};

}
