/*
 * Builds small blueprints that each hold a mistake and compares the reported faults, character by
 * character, with the expected text. The type set is filled and sealed once, then shared by all
 * cases. A case becomes a one-file folder in memory, goes through BuildContent, and the faults
 * that come back are joined and checked.
 */
#include "engine/assets/content_build.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/node_files.h"
#include "tests/ui/ui_test.h"
#include "ui/routing/register_route.h"

namespace Lib::Engine::UI
{

struct MapRoute final : Routing::IUIRoute
{
    static void Describe(TypeBuilder<MapRoute>& type) { type.Define<IUIRoute>({}); }
};

struct OtherRoute final : Routing::IUIRoute
{};

// A view for OtherRoute. One case puts it beside a setting for MapRoute, where its Init takes the
// wrong route and so doesn't count as a view.
struct OtherScreen final : SceneBehaviour, Routing::IUIRouteView<OtherRoute>
{
    void Init(const std::shared_ptr<OtherRoute>&) override {}
    static void Describe(TypeBuilder<OtherScreen>& type) { type.Define<SceneBehaviour>({}); }
};

using FrameworkContent = UiTest;

TEST_F(FrameworkContent, IsRefusedWithFileAndPlace)
{
    // The "@" stands for the node that holds the component, so the faults of these cases name node
    // A.
    const std::string routed =
        R"("UIRouteViewController": { "_routeViewSettings": [{ "RouteTypeRef": "MapRoute", "ViewSceneNode": "@" }] })";
    const struct
    {
        // Members follows a comma in the blueprint text, so it can't be empty. Most faults start
        // with a colon and the component; the one about the root has no such place.
        std::string Members, Fault, File = "A.blueprint";
    } cases[] = {
        {R"("AnimatedShowing": {})", ":AnimatedShowing._animation: expected an animation, found none"},
        {R"("AnimatedShowing": { "_animation": { "$type": "FadingAnimation" } })",
         ":AnimatedShowing._animation: expected a CanvasGroup on the same node, found none"},
        {R"("IntToGwvTextView": {}, "FixedProgressBar": { "_progressBarElements": [{ "_targets": ["@:IntToGwvTextView"] }] })",
         ":FixedProgressBar._progressBarElements: expected a view for an InitializableRef<bool>, found A "
         "(IntToGwvTextView)"},
        {routed, ":UIRouteViewController._routeViewSettings[0]: expected an AnimatedShowing on A, found none"},
        {routed +
             R"(, "OtherScreen": {}, "AnimatedShowing": { "_animation": { "$type": "ImmediateToggleAnimation" } })",
         ":UIRouteViewController._routeViewSettings[0]: expected a view with Init for MapRoute, found A (OtherScreen)"},
        {R"("IntToImageSpriteSelectorView": { "_rangeSizes": [1] })",
         ":IntToImageSpriteSelectorView._sprites: expected 3 sprites, found 2"},
        {R"("IntToImageSpriteSelectorView": { "_rangeSizes": [2, 1], "_sprites": [null, null, null, null] })",
         ":IntToImageSpriteSelectorView._rangeSizes: expected sizes that ascend, found another order"},
        {R"("IntToGwvTextView": {})", "expected its view at the root, found none", "Preloaded/UI/Modals/A.blueprint"},
    };
    // Types and the route must be in the set before it is sealed, since the builds below look them
    // up there.
    AddTypes<OtherScreen>();
    Routing::RegisterRoute<MapRoute>(Types());
    Types().Seal();
    for (auto& c : cases)
    {
        MemoryFolder build, source({{c.File, R"({ "rect": {}, )" + c.Members + " }"}});
        NodeTreeReader trees;
        // The faults are joined without a separator, so a second, unexpected fault also breaks the
        // comparison.
        std::string faults;
        for (auto& fault : BuildContent(source, build, {.Trees = &trees}).Faults)
            faults += fault;
        EXPECT_EQ(faults, c.File + ": " + c.Fault);
    }
}

}
