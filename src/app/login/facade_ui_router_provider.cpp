#include "app/login/facade_ui_router_provider.h"

#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "client/battle/facade/battle_facade.h"
#include "engine/describe/type_builder.h"

namespace App::Client
{

using namespace Lib::Engine;

UI::Routing::UIRouter& FacadeUIRouterProvider::GetRouter() const
{
    switch (_facade)
    {
    case Facade::Meta:
        return ClientApp::Instance().GetFacade<Meta::MetaFacade>().Router;
    case Facade::Battle:
        return ClientApp::Instance().GetFacade<Battle::BattleFacade>().Router();
    }
    throw OutOfRangeError("There is no such facade.", "_facade");
}

void FacadeUIRouterProvider::Describe(TypeBuilder<FacadeUIRouterProvider>& type)
{
    type.Define<IUIRouterProvider>({FIELD(_facade)});
}

void Describe(EnumBuilder<FacadeUIRouterProvider::Facade>& values) { values.Define({VALUE(Meta), VALUE(Battle)}); }

}
