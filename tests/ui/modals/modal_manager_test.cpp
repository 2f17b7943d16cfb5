/*
 * Tests the queue of modal windows by comparing it with a small model, by random calls from inside
 * its own callbacks, and by fixed scenes for hidden tasks, restrictions and the back key. Window
 * is a setting whose kind, from 0 to 4, decides priority, minimum time and fading. Modals starts a
 * scene for each run and reads the state of the shared manager. The random runs take their choices
 * from a seed, so a failure names the run to repeat.
 */
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "tests/ui/ui_test.h"
#include "ui/modals/base_modal_setting.h"
#include "ui/navigation/go_back_event_trigger.h"

#include <random>

namespace Lib::Engine::UI::ModalWindows
{

struct PlainView final : SceneBehaviour
{
    static void Describe(TypeBuilder<PlainView>& type) { type.Define<SceneBehaviour>({}); }
};

namespace
{

using Navigation::GoBackEventTrigger;

class Window : public BaseModalSetting<PlainView>
{
public:
    // Is called once, while the view is being shown, and may itself show or hide windows or throw.
    std::function<void()> WhenShown;
    // Asks for a blueprint that the scene doesn't have, so that showing the window fails.
    bool IsMissing = false;
    bool FailsWhileFading = false;
    int Shows = 0;
    int Hides = 0;

    virtual int Kind() const = 0;
    // Kinds 3 and 4 have high priority, and kind 2 has to stay for a minimum time.
    bool IsHighPriority() const override { return Kind() >= 3; }
    bool IsMustBeShownOverTime() const override { return Kind() == 2; }

private:
    std::string BlueprintName() const override { return IsMissing ? "Missing" : "Plain"; }

    void OnViewShown(PlainView&) override
    {
        // The callback is taken out before the call, so showing windows from within it can't run
        // it twice. If it throws, the show is not counted, and the window must then not report a
        // hide either.
        if (auto call = std::exchange(WhenShown, nullptr))
            call();
        ++Shows;
    }

    // odd kinds fade
    HideTask OnViewHiding(PlainView&) override { return Kind() % 2 ? HideTask(Fade()) : std::nullopt; }

    Task<> Fade()
    {
        co_await Seconds(0.2);
        // Comes after the wait, so the failure happens in the running task and not in the call
        // that hides the window.
        if (FailsWhileFading)
            throw InvalidOperationError("planned");
    }
};

// Each kind needs a type of its own, because duplicates and restrictions go by type.
template <int Number>
struct WindowOf : Window
{
    int Kind() const override { return Number; }
};

constexpr int kinds = 5;

std::shared_ptr<Window> Make(int kind)
{
    const std::shared_ptr<Window> all[kinds] = {std::make_shared<WindowOf<0>>(), std::make_shared<WindowOf<1>>(),
                                                std::make_shared<WindowOf<2>>(), std::make_shared<WindowOf<3>>(),
                                                std::make_shared<WindowOf<4>>()};
    // Holds a reference to the counter and not the shared pointer, which would make the window own
    // itself and stay alive.
    all[kind]->OnHiding().Add([&hides = all[kind]->Hides] { ++hides; });
    return all[kind];
}

// The window may go at the end of this function, since type information lives as long as the
// program.
const std::type_info& TypeOfKind(int kind)
{
    const auto window = Make(kind);
    const auto& object = *window;
    return typeid(object);
}

// The rules, by kinds of windows and without views.
struct Model
{
    // -1 when no window is shown, as ActiveKind returns it.
    int Active = -1;
    double Since = 0;
    bool IsHidePending = false;
    std::deque<int> Waiting;
    std::optional<int> OnlyAllowed;

    void Show(int kind)
    {
        // Without a restriction value_or gives back the kind itself, so the first test passes. A
        // kind that is shown or waiting is not taken a second time.
        if (OnlyAllowed.value_or(kind) != kind || Active == kind || std::ranges::count(Waiting, kind))
            return;
        // High priority goes to the front but does not replace the active window. So 3 followed by
        // 4 waits as 4, 3.
        Waiting.insert(kind >= 3 ? Waiting.begin() : Waiting.end(), kind);
        if (Active < 0)
            Next();
    }

    void Hide(int kind, bool withDelay)
    {
        std::erase(Waiting, kind);
        if (Active != kind)
            return;
        // Kind 2 stays for at least 2 seconds. Hidden after 0.5, it is just marked, and the next
        // window comes once the time is over.
        if (withDelay && kind == 2 && Clock::Now() - Since < 2)
            IsHidePending = true;
        else
            Next();
    }

    void Next()
    {
        // A pending hide belongs to the window that leaves and must not carry over to the next
        // one.
        IsHidePending = false;
        Since = Clock::Now();
        Active = Waiting.empty() ? -1 : Waiting.front();
        if (Active >= 0)
            Waiting.pop_front();
    }
};

struct Modals : UiTest
{
    Modals() { AddTypes<PlainView>(); }

    void Begin() { Start({{"UI/Modals/Plain.blueprint", R"({ "PlainView": {} })"}}); }

    static IModalManager& Manager() { return ModalManager::Instance(); }
    static bool IsBlocking() { return FindChildWithName(Manager().ViewParent(), "Panel")->IsActive(); }
    // Two children belong to the manager itself, the blocking panel among them.
    static int ViewCount() { return Manager().ViewParent().ChildCount() - 2; }

    static int ActiveKind()
    {
        // Casting a null pointer gives null, so an empty manager is covered too.
        auto* window = dynamic_cast<Window*>(Manager().ActiveSetting().get());
        return window ? window->Kind() : -1;
    }
};

}

TEST_F(Modals, FollowAPlainModel)
{
    for (unsigned seed = 1; seed <= 10; ++seed)
    {
        Begin();
        std::mt19937 random(seed);
        Model model;
        for (int step = 0; step < 400; ++step)
        {
            // Drawn in two statements, which fixes the order of the draws and keeps a seed
            // repeatable.
            const int kind = int(random() % kinds);
            const auto what = random() % 20;
            if (what < 9)
                Make(kind)->Show(), model.Show(kind);
            else if (what < 12)
                Make(kind)->Hide(), model.Hide(kind, true);
            else if (what < 14)
                Make(kind)->HideWithoutDelay(), model.Hide(kind, false);
            else if (what == 14)
                Manager().HideAll(), model.Waiting.clear(), model.Next();
            else if (what == 15 && !model.OnlyAllowed)
            {
                // The object is gone at the end of the statement, yet the restriction stays until
                // it is removed explicitly. A 15 drawn while one is in force falls through to the
                // removal below.
                PopupRestricter({&TypeOfKind(kind)});
                model.OnlyAllowed = kind;
                std::erase_if(model.Waiting, [&](int other) { return other != kind; });
            }
            else if (what < 18)
                Manager().RemoveAllRestrictions(), model.OnlyAllowed.reset();
            else
                for (int frame = 0; frame < 25; ++frame)
                {
                    // 25 frames make 1.75 seconds, less than the minimum of 2, so a pending hide
                    // can last into later steps.
                    RunFrame(0.07);
                    if (model.IsHidePending && Clock::Now() - model.Since >= 2)
                        model.Next();
                }

            // the latest window has the key, when no earlier one fades any more
            if (what == 19 && ViewCount() <= 1)
                GoBackEventTrigger::Instance().TriggerGoBack(), model.Hide(model.Active, true);

            // Stops at the first difference, as the later steps would differ just because of it.
            ASSERT_EQ(ActiveKind(), model.Active) << seed << " " << step;
            ASSERT_EQ(IsBlocking(), model.Active >= 0);
            for (int other = 0; other < kinds; ++other)
                ASSERT_EQ(Manager().HasSettingShownOrInQueue(TypeOfKind(other)),
                          model.Active == other || std::ranges::count(model.Waiting, other));
        }
    }
}

TEST_F(Modals, AnythingMayHappenInCallbacks)
{
    for (unsigned seed = 1; seed <= 20; ++seed)
    {
        Begin();
        std::mt19937 random(seed);
        std::vector<std::shared_ptr<Window>> windows;
        std::vector<Task<bool>> tasks;
        bool isOver = false;

        // Does one random thing, and hands itself to new windows as a callback, so calls can nest
        // inside showing and hiding.
        const std::function<void()> doAnything = [&] {
            if (isOver)
                return;
            auto window = Make(int(random() % kinds));
            switch (random() % 10)
            {
            case 0:
                return window->Hide();
            case 1:
                return window->HideWithoutDelay();
            case 2:
                return random() % 3 ? GoBackEventTrigger::Instance().TriggerGoBack() : Manager().HideAll();
            case 3:
                return GoBackEventTrigger::Instance().TriggerGoBack();
            case 4:
                throw InvalidOperationError("planned");
            case 5:
                // An earlier window may be shown, waiting or already hidden, and is shown again
                // with the callbacks it has.
                if (!windows.empty())
                    window = windows[random() % windows.size()];
                break;
            default:
                window->IsMissing = random() % 10 == 0;
                window->FailsWhileFading = random() % 10 == 0;
                window->WhenShown = doAnything;
                window->OnHiding().Add([&] { doAnything(); });
            }
            // Window and task are stored before Show, which may run callbacks that pick from the
            // list, or throw.
            windows.push_back(window);
            tasks.push_back(window->HiddenTask());
            window->Show();
        };

        for (int step = 0; step < 300; ++step)
        {
            try
            {
                // Planned errors may come out of a call at any depth. The manager has to be in
                // order afterwards all the same.
                doAnything();
            }
            catch (const Error&)
            {}
            // The panel blocks exactly while a window is active, and none may wait while no window
            // is active.
            ASSERT_EQ(IsBlocking(), ActiveKind() >= 0) << seed << " " << step;
            ASSERT_EQ(Manager().HasAnySettingShownOrInQueue(), ActiveKind() >= 0);
            RunFrame(random() % 2 * 0.1);
        }

        // Must come before HideAll, or the hiding callbacks would open new windows during the
        // cleanup.
        isOver = true;
        Manager().HideAll();
        // Longer than the fade of 0.2 seconds, so the last views are gone before the counts are
        // checked.
        Pass(0.5);
        EXPECT_FALSE(IsBlocking());
        EXPECT_EQ(ViewCount(), 0);
        EXPECT_EQ(GoBackEventTrigger::Instance().TargetCount(), 0);
        // Windows that failed, were refused or were removed from the queue must finish their tasks
        // too.
        EXPECT_TRUE(std::ranges::all_of(tasks, &Task<bool>::IsDone));
        for (auto& window : windows)
            EXPECT_EQ(window->Hides, window->Shows);

        const auto log = TakeLog();
        for (auto line : Split(log, '\n'))
            EXPECT_TRUE(line.empty() || line.contains("planned") || line.contains("PlainView")) << line;
    }
}

TEST_F(Modals, TheHiddenTaskTellsWhetherAWindowWasSeen)
{
    Begin();
    // Twin has the kind of shown and is refused. Removed and last share a kind as well, so last
    // can enter the queue just because removed has left it.
    const auto shown = Make(1), twin = Make(1), removed = Make(0), missing = Make(2), last = Make(0);
    missing->IsMissing = true;
    const auto hidden = shown->HiddenTask();
    for (auto& window : {shown, shown, twin, removed, missing})
        window->Show();
    removed->Hide();
    last->Show();
    EXPECT_EQ(ResultOf(twin->HiddenTask()), false);
    EXPECT_EQ(ResultOf(removed->HiddenTask()), false);

    // Hiding the first window brings up the missing one, whose error comes out of this call. The
    // queue still goes on to last.
    EXPECT_THROW(shown->Hide(), ArgumentNullError);
    EXPECT_EQ(ResultOf(missing->HiddenTask()), false);
    EXPECT_TRUE(last->IsShownOrInQueue());
    // Kind 1 fades, so its task stays open and its view is there beside that of last.
    EXPECT_FALSE(hidden.IsDone());
    EXPECT_EQ(ViewCount(), 2);

    Pass(0.3);
    EXPECT_EQ(ResultOf(hidden), true);
    EXPECT_EQ(ViewCount(), 1);
    // A task asked for after the hide belongs to the next time the window is shown.
    EXPECT_FALSE(shown->HiddenTask().IsDone());
}

TEST_F(Modals, ARestrictionAllowsBasesButNoSubclasses)
{
    struct Special : WindowOf<0>
    {};
    Begin();
    // Allowing a subclass allows its base too. The other way round, allowing WindowOf<0> refuses
    // Special.
    PopupRestricter({&typeid(Special)});
    EXPECT_TRUE(Manager().IsPopupAllowed(*Make(0)));
    PopupRestricter plain({&typeid(WindowOf<0>)});
    EXPECT_FALSE(Manager().IsPopupAllowed(Special()));
    // Lifting the second restriction leaves the first in force, which allows Special. It is then
    // found under its base type.
    plain.Dispose();
    ShowModal<Special>();
    EXPECT_TRUE(Manager().HasSettingShownOrInQueue<WindowOf<0>>());
}

TEST_F(Modals, TheBackKeyGoesDownTheLayersUntilItIsStopped)
{
    using enum Navigation::UILayerEnum;
    struct Target final : Navigation::IGoBackEventTarget, Receiver
    {
        std::function<void(Navigation::GoBackEventData&)> Call;
        void GoBack(Navigation::GoBackEventData& press) override { Call(press); }
    } targets[5];

    Begin();
    std::string order;
    std::vector<std::shared_ptr<Disposable>> registrations;
    // Within a layer the latest registration comes first, and the layers go from Modal through
    // Screen to Scene.
    for (int i = 0; auto layer : {Modal, Scene, Screen, Modal, Scene})
    {
        targets[i].Call = [&, i](auto& press) {
            order += char('0' + i);
            // Drops target 0 during the first press. That press still reaches it, while the second
            // does not: 3024, then 324.
            registrations[0]->Dispose();
            // Target 4 stops the press, so target 1, the earlier one in the same layer, is not
            // called.
            press.Propogate = i != 4;
        };
        registrations.push_back(GoBackEventTrigger::Instance().Register(layer, targets[i++]));
    }
    GoBackEventTrigger::Instance().TriggerGoBack();
    GoBackEventTrigger::Instance().TriggerGoBack();
    EXPECT_EQ(order, "3024"
                     "324");
}

}
