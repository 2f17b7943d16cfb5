#pragma once

#include "ui/routing/ui_router.h"

namespace App::Client
{

// The router of the menus, or of the battle, for components that files write.
class FacadeUIRouterProvider final : public Lib::Engine::UI::Routing::IUIRouterProvider
{
public:
    enum class Facade : std::int32_t
    {
        Meta = 0,
        Battle = 1
    };

    Lib::Engine::UI::Routing::UIRouter& GetRouter() const override;

    static void Describe(Lib::Engine::TypeBuilder<FacadeUIRouterProvider>& type);

private:
    Facade _facade = Facade::Meta;
};

void Describe(Lib::Engine::EnumBuilder<FacadeUIRouterProvider::Facade>& values);

}
