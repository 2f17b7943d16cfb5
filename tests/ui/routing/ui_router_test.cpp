#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "tests/ui/ui_test.h"
#include "ui/routing/register_route.h"
#include "ui/routing/route_activators.h"
#include "ui/routing/ui_route_view_controller.h"

namespace Lib::Engine::UI::Routing
{

// A route is written as its screen's letter. Lower-case ones behind it are the child's; what follows a > is where the
// screen's Init goes on to; ! makes Init fail, ? makes the validator refuse, and # has the screen end the controller.
struct TestRoute : IUIRouteParent, IReasonHolder
{
    std::string Text;
    std::optional<std::string> Why;

    RoutePtr ChildRoute() const override;
    std::optional<std::string> Reason() const override { return Why; }
    void SetReason(std::optional<std::string> reason) override { Why = reason; }
};

#define ROUTE(Name, Base)                                                                                              \
    struct Name : Base                                                                                                 \
    {                                                                                                                  \
        static void Describe(TypeBuilder<Name>& type) { type.Define<IUIRoute>({}); }                                   \
    };
ROUTE(RouteA, TestRoute)
ROUTE(RouteB, TestRoute)
ROUTE(RouteH, TestRoute)
ROUTE(RouteX, TestRoute)
ROUTE(RouteS, RouteA)

static std::optional<UIRouter> router;
static std::string inits;

static RoutePtr RouteOf(std::string_view text)
{
    std::shared_ptr<TestRoute> route;
    switch (text.empty() ? ' ' : text[0])
    {
    case 'A':
        route = std::make_shared<RouteA>();
        break;
    case 'B':
        route = std::make_shared<RouteB>();
        break;
    case 'H':
        route = std::make_shared<RouteH>();
        break;
    case 'S':
        route = std::make_shared<RouteS>();
        break;
    case 'x':
        route = std::make_shared<RouteX>();
        break;
    default:
        return nullptr;
    }
    route->Text = text;
    return route;
}

RoutePtr TestRoute::ChildRoute() const { return Text.size() > 1 && Text[1] == 'x' ? RouteOf("x") : nullptr; }

static std::string TextOf(const RoutePtr& route)
{
    return route ? static_cast<TestRoute&>(*route).Text.substr(0, 1) : "-";
}

template <class Route>
struct ScreenOf : IUIRouteView<Route>, IUIRouteViewValidator<Route>
{
    bool IsViewValidForRoute(const Route& route) override { return !route.Text.ends_with('?'); }

    void Init(const std::shared_ptr<Route>& route) override
    {
        inits += TextOf(route);
        if (const auto next = route->Text.find('>'); next != std::string::npos)
            router->GoTo(RouteOf(route->Text.substr(next + 1)));
        if (route->Text[1] == '!')
            throw InvalidOperationError("planned");
        if (route->Text[1] == '#')
            DestroyNow(dynamic_cast<Component&>(*this).Node().Root());
    }
};

struct TestScreen final : SceneBehaviour, ScreenOf<RouteA>, ScreenOf<RouteB>, ScreenOf<RouteH>, ScreenOf<RouteX>
{
    static void Describe(TypeBuilder<TestScreen>& type) { type.Define<SceneBehaviour>({}); }
};

struct TestRouter final : IUIRouterProvider
{
    UIRouter& GetRouter() const override { return *router; }
    static void Describe(TypeBuilder<TestRouter>& type) { type.Define<IUIRouterProvider>({}); }
};

namespace
{

struct Router : UiTest
{
    Router()
    {
        AddTypes<TestScreen, TestRouter>();
        RegisterRoute<RouteA>(Types());
        RegisterRoute<RouteB>(Types());
        RegisterRoute<RouteH>(Types());
        RegisterRoute<RouteX>(Types());
        Types().Seal();
    }

    SceneNode& Begin()
    {
        DestroyAllScenes();
        router.emplace(RouteOf("H"));
        return StartWith(
            R"("UIRouteViewController": { "_routerProvider": { "$type": "TestRouter" }, "_routeViewSettings": [
                { "RouteTypeRef": "RouteA", "ViewSceneNode": "@A" }, { "RouteTypeRef": "RouteB" },
                { "RouteTypeRef": "RouteB", "ViewSceneNode": "@B" }, { "RouteTypeRef": "RouteH", "ViewSceneNode": "@H" }] },
            "children": [
                { "use": "Preloaded/Screen", "name": "A", "children": [{ "use": "Preloaded/Screen", "name": "x" }],
                  "UIRouteViewController": { "_routeViewSettings": [{ "RouteTypeRef": "RouteX", "ViewSceneNode": "@x" }] } },
                { "use": "Preloaded/Screen", "name": "B" }, { "use": "Preloaded/Screen", "name": "H" },
                { "name": "Close", "UIRouteBack": { "_routerProvider": { "$type": "TestRouter" } },
                  "UIRouteActivator": { "_routerProvider": { "$type": "TestRouter" }, "_route": { "$type": "RouteB" },
                  "_blockSameRouteNavigation": true } }])",
            {{"Screen.blueprint", R"({ "active": false, "TestScreen": {},
                "AnimatedShowing": { "_animation": { "$type": "ImmediateToggleAnimation" } } })"}});
    }
};

}

TEST_F(Router, CallsGiveHistoryInitsAndScreens)
{
    const struct
    {
        const char *Calls, *History, *Inits, *Heard, *Seen, *Error = "";
    } cases[] = {
        {"A B", "HA", "AB", "AB", "B"},
        {"A B back", "H", "ABA", "ABA", "A"},
        {"A A", "HA", "AA", "AA", "A"},
        {"A B home", "B", "ABH", "ABH", "H"},
        {"A B H back", "", "ABHB", "ABHB", "B"},
        {"A back back", "", "AH", "AH", "H", "There is no previous screen"},
        {"S", "H", "", "S", ""}, // a subclass of A
        {"A?", "H", "", "A", ""},
        {"- A back", "H", "A", "-A-", ""},
        {"Ax", "H", "Ax", "A", "Ax"},
        {"Ax A", "HA", "AxA", "AA", "A"},
        {"Ax B Ax", "HAB", "AxBAx", "ABA", "Ax"},
        {"A>B", "HA", "AB", "B", "B"},
        {"B>A>B>A>B>A>B>A>B>A", "HBABABABAB", "BABABABABA", "ABABABABA", "A"},
        {"A>B>A>B>A>B>A>B>A>B>A H", "A", "ABABABABABH", "BABABABABAH", "H",
         "Circular routing detected! Last route: RouteA"},
        {"A!>B", "HA", "A", "B", "AH", "planned"}, // the parked route is dropped
        {"A! B", "HA", "AB", "B", "B", "planned"},
        {"A#", "H", "A", "A", ""},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Calls);
        const Ref<SceneNode> root = &Begin();
        inits.clear();
        std::string heard, errors;
        router->CurrentRoute().Subscribe([&](const RoutePtr& route) {
            EXPECT_EQ(route, router->CurrentRoute().Value());
            heard += TextOf(route);
        });

        for (auto call : Split(c.Calls, ' '))
            try
            {
                call == "back"   ? router->GoToPrevious({})
                : call == "home" ? router->GoToDefault({})
                                 : router->GoTo(RouteOf(call));
            }
            catch (const Error& error)
            {
                errors += error.Message();
            }

        std::string history, seen;
        for (auto& route : router->History())
            history += TextOf(route);
        for (auto* name : {"A", "x", "B", "H"})
            if (root && FindChildWithName(*root, name)->IsActiveInHierarchy())
                seen += name;
        errors += TakeLog();
        EXPECT_EQ(history, c.History);
        EXPECT_EQ(inits, c.Inits);
        EXPECT_EQ(seen, c.Seen);
        EXPECT_EQ(heard, c.Heard);
        EXPECT_TRUE(*c.Error ? errors.contains(c.Error) : errors.empty()) << errors;
    }
}

TEST_F(Router, ComponentsChangeRoutesAndGiveReasons)
{
    auto& root = Begin();
    Part<UIRouteActivator>(root, "Close").ActivateRoute();
    Part<UIRouteActivator>(root, "Close").ActivateRoute();
    EXPECT_EQ(router->History().size(), 1u);

    root.SetActive(false);
    EXPECT_FALSE(FindChildWithName(root, "B")->IsActive());
    Part<UIRouteBack>(root, "Close").GoBack();
    root.SetActive(true);
    EXPECT_TRUE(FindChildWithName(root, "H")->IsActive());
    EXPECT_EQ(static_cast<TestRoute&>(*router->CurrentRoute().Value()).Why, "RouteBack_Close");

    EXPECT_THROW(UIRouter(nullptr).GoToDefault({}), ArgumentNullError);
}

}
