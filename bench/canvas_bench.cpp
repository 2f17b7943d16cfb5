// What the interface costs at 1920 x 1080. Run it in the project's folder.
//
// Times are processor times of all threads. The cases of a bar take turns, so that other work on the machine hits all
// alike.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "content_step.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/content_loads.h"
#include "engine/base/rect_math.h"
#include "engine/device/screen.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/graphics.h"
#include "engine/render/overlay.h"
#include "engine/render/render_statistics.h"
#include "engine/scene/copying.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/scenes.h"
#include "engine/scene/start_content.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/lists/list_adapter.h"
#include "engine/ui/text_label.h"
#include "engine_support/downloads/pack_providers.h"
#include "start_up.h"
#include "tests/support/shown_screen.h"

#include <filesystem>

using namespace Lib::Engine;

namespace
{

// Bar clears it once a figure misses its limit and nothing sets it again, so main's exit code
// tells of one broken bar among many.
bool allHold = true;

void Bar(const std::string& what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what.c_str(), figure, limit, unit);
}

const SceneNode& Blueprint(const std::string& address)
{
    return *Ref<SceneNode>(Catalogue::Files().Store().Load<SceneNode>(address));
}

// in seconds
double CostOfFrame()
{
    // FinishDrawing stays within the span, so what it takes of processor time is charged to this
    // frame and not to the next one.
    const double before = ProcessorSeconds();
    RunFrame(1 / 60.0);
    FinishDrawing();
    return ProcessorSeconds() - before;
}

void RunFrames(int count)
{
    for (int frame = 0; frame < count; ++frame)
        CostOfFrame();
}

SceneNode& ShowAlone(const std::string& address)
{
    DestroyAllScenes();
    auto& screen = ShowScreen(Blueprint(address));
    RunFrames(30); // it may fade in
    return screen;
}

SceneNode& MakeCanvas()
{
    auto& root = MakeNode("Canvas");
    root.AddComponent<Canvas>();
    return root;
}

RectTransform& Add(const std::string& address, SceneNode& parent, const Vector2& size, const Vector2& position)
{
    auto& rect = *FindRect(Instantiate(Blueprint(address), &parent));
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetSizeDelta(size);
    rect.SetAnchoredPosition(position);
    return rect;
}

struct Work
{
    double Layouts, Shapings, Meshes, Bytes, Allocations;
};

Work WorkOf(const auto& action)
{
    // The counters run on, so the work is a difference. This has to be a copy: a reference would
    // change along with the counters, and the differences would come out as 0.
    const auto canvas = CurrentCanvasStatistics();
    const auto bytes = CurrentRenderStatistics().BytesUploaded;
    const auto allocations = ThreadAllocationCount;
    action();
    auto& now = CurrentCanvasStatistics();
    return {static_cast<double>(now.Layouts - canvas.Layouts), static_cast<double>(now.Shapings - canvas.Shapings),
            static_cast<double>(now.MeshesBuilt - canvas.MeshesBuilt),
            static_cast<double>(CurrentRenderStatistics().BytesUploaded - bytes),
            static_cast<double>(ThreadAllocationCount - allocations)};
}

// The median of the first one's costs, each held against the second one's right after it.
double CostRatio(int rounds, const auto& first, const auto& second)
{
    std::vector<std::array<double, 3>> costs;
    for (int round = 0; round < rounds; ++round)
    {
        const double a = first(), b = second();
        costs.push_back({a / b, a, b});
    }
    // Arrays compare by their first element first, so this sorts by ratio and the costs stay with
    // it. With 21 rounds the middle is index 10, with ten ratios on either side, and a few
    // disturbed rounds don't reach it.
    std::ranges::sort(costs);
    const auto [ratio, a, b] = costs[costs.size() / 2];
    std::printf("%.2f ms against %.2f ms\n", a * 1000, b * 1000);
    return ratio;
}

void CountDrawsAndArea(const std::string& screen, int mostDraws, double mostScreens)
{
    ShowAlone("Demo/Interface/" + screen);
    // Unlike the counters in WorkOf, these two are read as they stand after the last frame,
    // without a difference.
    Bar("draw calls of " + screen, CurrentCanvasStatistics().Draws, mostDraws);
    Bar("filled area of " + screen, CurrentCanvasStatistics().FilledScreens, mostScreens, "screens");
}

void CountStillFrames()
{
    ShowAlone("Demo/Interface/Hud");
    const auto work = WorkOf([] { RunFrames(1000); });
    // The figures are sums over the 1,000 frames, so a single layout or allocation in one of them
    // breaks its bar.
    Bar("still screen: layouts", work.Layouts, 0);
    Bar("still screen: shapings", work.Shapings, 0);
    Bar("still screen: meshes built", work.Meshes, 0);
    Bar("still screen: bytes uploaded", work.Bytes, 0);
    Bar("still screen: allocations", work.Allocations, 0);
}

void CountMovingPanels()
{
    DestroyAllScenes();
    auto& root = MakeCanvas();
    std::vector<RectTransform*> panels;
    for (int i = 0; i < 60; ++i)
        panels.push_back(&Add("Kit/Bar", root, {200, 32}, {0, 0}));

    // Everything comes round in a second, which is the warm-up.
    auto runSecond = [&] {
        for (int frame = 0; frame < 60; ++frame)
        {
            for (int i = 0; i < 60; ++i)
            {
                // Shifted by i, the panels are in different phases: in frame 58 panel 5 is at step
                // 63 % 60 = 3. Over 60 frames each panel goes through steps 0 to 59 once, so the
                // counted second repeats the warm-up exactly.
                const int step = (frame + i) % 60;
                auto& node = panels[i]->Node();
                panels[i]->SetPosition(Vector3(120 + i % 8 * 200 + step * 3.3, 60 + i / 8 * 120 + step, 0));
                node.Child(0).FindComponent<Image>()->SetFillAmount(static_cast<float>(step) / 59);
                // The greatest caption is 59 * 37 = 2183. So short a string fits the inline buffer
                // of the usual std::string, and the bench adds no allocation of its own.
                if (i < 20)
                    node.FindComponentBelow<TextLabel>()->SetCaption(std::to_string(step * 37));
            }
            CostOfFrame();
        }
    };
    runSecond();
    const auto work = WorkOf(runSecond);
    Bar("60 moving panels: layouts", work.Layouts, 0);
    Bar("60 moving panels: allocations", work.Allocations, 0);
}

void CountOneChangedLabel()
{
    DestroyAllScenes();
    auto& root = MakeCanvas();
    // 40 columns and 25 rows, the last position being 24 + 39 * 48 = 1896 by 22 + 24 * 43 = 1054,
    // so the grid stays on the screen.
    for (int i = 0; i < 1000; ++i)
        Add(i % 2 ? "Kit/Icon" : "Kit/Value", root, {44, 40}, Vector2(24 + i % 40 * 48, 22 + i / 40 * 43));
    std::vector<TextLabel*> labels;
    root.FindComponentsBelow(labels);
    for (auto* label : labels)
        label->SetCaption("12");
    RunFrames(1);

    // It runs twice: the first call turns 12 into 21, the second one sets a caption that is there
    // already and must build nothing.
    auto setCaption = [&] {
        labels[250]->SetCaption("21");
        RunFrames(1);
    };
    Bar("one label of 1,000 graphics changes: meshes built", WorkOf(setCaption).Meshes, 1);
    Bar("its text is set again: meshes built", WorkOf(setCaption).Meshes, 0);
}

void MeasureStore()
{
    // a still screen would cost nothing
    struct ChangingScreen final : IOverlay
    {
        void FindChanges(ChangedParts& changes) override { changes.AddScreen(); }
        void DrawOverlay(const Rect&) override {}
    } allChanges;
    Overlays::Add(allChanges);

    auto& store = ShowAlone("Demo/Interface/Store").Root();
    auto& veil = MakeCanvas();
    auto image = veil.AddComponent<Image>();
    image->SetSprite(Catalogue::Files().Store().Load<Sprite>("Skins/shade"));

    // Null fits neither root, so both are off and the frame is empty. The first frame takes the
    // cost of switching and isn't measured.
    auto costWith = [&](const SceneNode* shown) {
        store.SetActive(shown == &store);
        veil.SetActive(shown == &veil);
        RunFrames(1);
        return CostOfFrame();
    };
    // an empty frame clears the screen, which is no part of a layer
    const double ratio =
        CostRatio(21, [&] { return costWith(&store); }, [&] { return costWith(&veil) - costWith(nullptr); });
    // allChanges is local, so it has to leave the overlays before this function returns.
    Overlays::Remove(allChanges);
    // If Store takes 4 ms, the veil 1.5 ms and the empty frame 0.5 ms, the ratio is 4 / (1.5 -
    // 0.5) = 4 layers.
    Bar("frame of Store, in blended layers over the screen", ratio, 5);
}

void MeasureFlinging()
{
    ShowAlone("Demo/Interface/Lists");
    auto& list = *FindNode("Chat")->FindComponent<ListAdapter>();
    std::ptrdiff_t mostSpares = 0;
    auto fling = [&](int rows) {
        list.ResetItems(rows);
        // Whole-number division rounds down to a multiple of 7: 10,000 rows start at 7,000 and 100
        // rows at 70, so both cases show the same texts.
        list.JumpTo(rows * 7 / 10 / 7 * 7); // the texts repeat after 7
        RunFrames(1);
        list.View().SetVelocity({0, -6000});
        double cost = 0;
        for (int frame = 0; frame < 15; ++frame)
        {
            cost += CostOfFrame() / 15;
            const auto view = list.View().Viewport().WorldRect();
            // The maximum is kept over all frames and rounds and both row counts. A child counts
            // as spare if it is inactive or outside the viewport.
            mostSpares =
                std::max(mostSpares, std::ranges::count_if(list.View().Content()->Node().Children(), [&](auto& row) {
                             return !row->IsActive() || !AreOverlapping(FindRect(*row)->WorldRect(), view);
                         }));
        }
        return cost;
    };
    Bar("flinging 10,000 rows, against 100",
        CostRatio(7, [&] { return fling(10'000); }, [&] { return fling(100); }), 1.2);
    // one is the template
    Bar("rows alive beside the visible ones", static_cast<double>(mostSpares - 1), 2);
}

}

int main(int count, char** arguments)
{
    StartProgram(count, arguments, GraphicsMode::OffScreen);
    SetStartupHooks(StartupStage::AfterFirstScene, {});
    BakedAsset::IsAlwaysAwaited = true;
    Screen::Width = 1920;
    Screen::Height = 1080;

    // Two levels above the program: /p/build/bench/canvas_bench gives /p/build/data.
    const auto folder = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "data";
    DiskFolder source("content"), build(folder);
    // StartContent reads the folder this step writes, so the step comes first.
    RunContentStep(source, build);
    StartContent(std::make_unique<DiskFolder>(folder), FileForm::Build);
    Assets::ResourceProviders::AddPackProviders();
    SpeakLanguage("English");
    std::printf("%s\n", CurrentGraphicsInfo().Name.c_str());

    CountDrawsAndArea("Store", 30, 3.5);
    CountDrawsAndArea("Hud", 20, 0.7);
    MeasureStore();
    CountMovingPanels();
    CountOneChangedLabel();
    MeasureFlinging();
    CountStillFrames();
    DestroyAllScenes();
    return allHold ? 0 : 1;
}
