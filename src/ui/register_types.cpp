/*
 * Fills a type table with the classes of the UI framework. RegisterUiFrameworkTypes is the way in:
 * it passes one table through a static helper for each area, then through the registrars for views
 * and widgets, and adds the content checks at the end. A new class belongs in the helper of its
 * area, with its header included above.
 */
#include "ui/register_types.h"

#include "ui/animated/pop_up.h"
#include "ui/animated/show_animations.h"
#include "ui/content_checks.h"
#include "ui/effects/ui_scale_animation.h"
#include "ui/modals/auto_hide_info_popup_view.h"
#include "ui/modals/debug_connect_modal_view.h"
#include "ui/modals/loading_screen_view.h"
#include "ui/modals/message_views.h"
#include "ui/modals/modal_view.h"
#include "ui/navigation/go_back_event_trigger.h"
#include "ui/navigation/go_back_targets.h"
#include "ui/notifications/megacrate_update_notification_view.h"
#include "ui/register_widget_types.h"
#include "ui/routing/route_activators.h"
#include "ui/routing/ui_route_view_controller.h"
#include "ui/views/register_types.h"

namespace Lib::Engine::UI
{

static void RegisterShowingTypes(TypeTable& types)
{
    using namespace AnimatedElements;
    // IAnimation is nested in AnimatedShowing, hence the qualified name.
    types.Add<AnimatedShowing::IAnimation>();
    types.Add<AnimatedShowing>();
    types.Add<ImmediateToggleAnimation>();
    types.Add<ATweenAnimation>();
    types.Add<FadingAnimation>();
    types.Add<WindowAnimation>();
    types.Add<AMovingShowAnimation>();
    types.Add<MovingShowAnimation>();
    types.Add<AnchoredMovingShowAnimation>();
    types.Add<PopsInTurn>();
}

static void RegisterNavigationTypes(TypeTable& types)
{
    using namespace Navigation;
    types.Add<GoBackEventTrigger>();
    // This class leaves GoBack without a body, so no object is made of it alone; it is listed as
    // the base of the two targets that follow.
    types.Add<AGoBackEventTarget>();
    types.Add<GoBackEngineEvent>();
    types.Add<QuitOnGoBack>();
}

static void RegisterWindowTypes(TypeTable& types)
{
    using namespace ModalWindows;
    types.Add<IModalSetting>();
    types.Add<ModalManager>();
    types.Add<ModalView>();
    types.Add<StaticModalSetting>();
    types.Add<ShowModalBehaviour>();

    types.Add<AFadingView>();
    types.Add<SimpleModalView>();
    types.Add<InformPopupModalView>();
    types.Add<AutoHideInfoPopupView>();
    types.Add<CounterPopupModalView>();
    types.Add<LegalPopupModalView>();
    types.Add<LoadingScreenView>();
    types.Add<DebugConnectModalView>();
    // The using directive above covers ModalWindows alone, so the notification manager needs its
    // own namespace in front. The view after it does live in ModalWindows.
    types.Add<NonBlockingNotifications::NonBlockingNotificationManager>();
    types.Add<MegacrateUpdateNotificationView>();
}

// Adds the routing interfaces and components, but no concrete route. Those go through
// RegisterRoute, which also records how their screens are found; with types.Add alone,
// ViewTypeInfo::Find would give nullptr and the screen would get no Init.
static void RegisterRoutingTypes(TypeTable& types)
{
    using namespace Routing;
    // The base stands before IUIRouteParent, whose description names it; UIRouteActivator and its
    // button below keep the same order.
    types.Add<IUIRoute>();
    types.Add<IUIRouteParent>();
    types.Add<IUIRouterProvider>();
    types.Add<UIRouteViewController>();
    types.Add<UIRouteActivator>();
    types.Add<UIRouteActivatorButton>();
    types.Add<UIRouteBack>();
}

void RegisterUiFrameworkTypes(TypeTable& types)
{
    RegisterShowingTypes(types);
    RegisterNavigationTypes(types);
    RegisterWindowTypes(types);
    RegisterRoutingTypes(types);
    types.Add<UIScaleAnimation>();
    RegisterViewTypes(types);
    RegisterWidgetTypes(types);
    // Unlike the calls above, this one is not given the table.
    AddFrameworkChecks();
}

}
