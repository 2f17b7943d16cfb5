/*
 * Runs a small game on the UI framework and opens its windows on request. SampleBoot makes the
 * SampleGame when it is created; its fiber then waits for the resources and shows a loading screen
 * that runs for a second by the clock, after which the hidden screens can be switched on.
 * SampleGame answers what the framework asks of its host, with a caption on a label or with a
 * question window. WindowOpener finds other windows by name in a table of functions.
 */
#include "tests/support/sample_game/sample_game.h"
#include "engine/describe/type_builder.h"

#include "engine/base/format.h"
#include "engine/loop/clock.h"
#include "engine/ui/text_label.h"
#include "tests/support/sample_game/sample_screens.h"
#include "ui/modals/a_animated_modal_setting.h"
#include "ui/modals/auto_hide_info_popup_view.h"
#include "ui/modals/debug_connect_modal_view.h"
#include "ui/modals/loading_screen_view.h"
#include "ui/modals/message_views.h"
#include "ui/notifications/megacrate_update_notification_view.h"
#include "ui/views/initializable_ref.h"

namespace Sample
{

using namespace UI;
using namespace UI::ModalWindows;
using namespace UI::NonBlockingNotifications;

// A window as the game's own are written: a view with references to binders, and its setting.
class QuestionView final : public SceneBehaviour
{
public:
    // Carries what one question needs and outlives the filling of the view, since both of the
    // view's actions lead back to it. Blueprint must be set before the window is shown.
    class Setting final : public AAnimatedModalSetting<QuestionView>
    {
    public:
        Ref<QuestionView> Blueprint;
        std::string Title;
        std::string Text;
        Delegate<void()> Confirmed;

    private:
        const QuestionView* GetBlueprint() const override { return Blueprint.Get(); }

        void InitView(QuestionView& view) override
        {
            // A nested class may reach the view's private binders, so the view needs no setters.
            view._title.Init(Title);
            view._text.Init(Text);
            view._confirm.Init({this, &Setting::Confirm});
            view._cancel.Init({this, &Setting::Cancel});
        }

        // Hides the window without calling Confirmed, so whoever asked hears nothing of a refusal.
        void Cancel() { HideWithoutDelay(); }

        void Confirm()
        {
            // Called while the window is still up; hiding comes after.
            Confirmed();
            HideWithoutDelay();
        }
    };

    static void Describe(TypeBuilder<QuestionView>& type)
    {
        type.Define<SceneBehaviour>({FIELD(_title), FIELD(_text), FIELD(_confirm), FIELD(_cancel)});
    }

private:
    StringInitializableRef _title;
    StringInitializableRef _text;
    ActionInitializableRef _confirm;
    ActionInitializableRef _cancel;
};

// Asks for the game's router at each call and keeps none, so a SampleGame must exist by then.
struct SampleRouter final : Routing::IUIRouterProvider
{
    Routing::UIRouter& GetRouter() const override { return SampleGame::Instance().Router; }

    static void Describe(TypeBuilder<SampleRouter>& type) { type.Define<IUIRouterProvider>({}); }
};

namespace
{

// Progress that depends on the clock alone: it starts when the object is made, and nothing is
// really loaded.
class SecondOfLoading final : public Lib::Scene::ISceneLoadProgress
{
public:
    explicit SecondOfLoading(Ref<SceneNode> loaded) : _loaded(loaded) {}

    bool IsDone() const override { return Progress() >= 1; }
    // A quarter of a second after the start it is 0.25; from one second on it stays at 1, which is
    // what IsDone waits for.
    float Progress() const override { return std::min(static_cast<float>(Clock::Now() - _start), 1.0f); }

    void AllowSceneActivation() override
    {
        // The node may be empty, as it is for RefuseVersion, and then nothing is switched on.
        if (_loaded)
            _loaded->SetActive(true);
    }

private:
    Ref<SceneNode> _loaded;
    double _start = Clock::Now();
};

// Gives each setting a plain function without arguments, which is what the table of windows holds.
template <class Setting>
void Show()
{
    ShowModal<Setting>();
}

void ShowStrip()
{
    const auto strip = std::make_shared<AutoHideInfoPopupView::Settings>();
    strip->Title = "Squad";
    strip->Message = "Anna and a friend with a very long name have joined your squad, and are ready for battle.";
    strip->Show();
}

void QueueNotice()
{
    NonBlockingNotificationManager::Instance()->AddForShowing(
        std::make_shared<MegacrateUpdateNotificationView::Setting>(NotificationPosition::Top, 3, 5));
}

// Asks for a modal, a notice and another modal within one call, before the player can answer the
// first.
void QueueAll()
{
    Show<SimpleModalView::ServerNotFoundSetting>();
    QueueNotice();
    Show<LegalPopupModalView::LegalPopupModalSetting>();
}

void RefuseVersion()
{
    // No node is given, since the refused version leads to no screens.
    LoadingScreenView::Show(std::make_shared<SecondOfLoading>(nullptr));
    LoadingScreenView::SetOldVersionState(LoadingScreenView::OldVersionStates::OldVersion);
}

// Open compares these names exactly, capitals included. A new window needs only a line here.
constexpr std::pair<std::string_view, void (*)()> windows[] = {
    {"Simple", Show<SimpleModalView::ServerNotFoundSetting>},
    {"Inform", Show<InformPopupModalView::NetworkReachabilitySetting>},
    {"Waiting", Show<InformPopupModalView::ReconnectingSetting>},
    {"Strip", ShowStrip},
    {"Counter", Show<CounterPopupModalView::CounterPopupModal>},
    {"Legal", Show<LegalPopupModalView::LegalPopupModalSetting>},
    {"Developer", Show<DebugConnectModalView::Setting>},
    {"Queue", QueueAll},
    {"Version", RefuseVersion},
};

}

struct WindowOpener final : SceneBehaviour
{
    // Runs the first entry of that name. An unknown name throws, so a misspelt one cannot pass for
    // a window that opened.
    void Open(const std::string& window)
    {
        for (auto& [name, open] : windows)
            if (name == window)
                return open();
        throw ArgumentError("The sample has no window " + window);
    }

    static void Describe(TypeBuilder<WindowOpener>& type)
    {
        type.Define<SceneBehaviour>({});
        type.Operations({OPERATION(Open)});
    }
};

// Owns the game, and loads for a second.
class SampleBoot final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<SampleBoot>& type)
    {
        type.Define<SceneBehaviour>({FIELD(_screens), FIELD(_question), FIELD(_asked)});
    }

private:
    // The game copies both references here, so the fields must have been filled before.
    void OnCreated() override { _game.emplace(_question, _asked); }
    void OnStarted() override { StartFiber(*this, Load()); }

    Fiber Load()
    {
        // The loading screen is shown only once the resources are there, so its second does not
        // include the wait for them.
        co_await Resources::ResourceProvider::Instance().LoadTask();
        LoadingScreenView::Show(std::make_shared<SecondOfLoading>(_screens));
        // Set after Show, as in RefuseVersion, which differs in the state it gives.
        LoadingScreenView::SetOldVersionState(LoadingScreenView::OldVersionStates::Success);
    }

    Ref<SceneNode> _screens; // off until the loading screen covers them
    Ref<QuestionView> _question;
    Ref<TextLabel> _asked;
    // Empty until OnCreated, because the game needs the two references above to be made.
    std::optional<SampleGame> _game;
};

SampleGame::SampleGame(Ref<QuestionView> question, Ref<TextLabel> asked)
    : Router(std::make_shared<HomeRoute>()),
      _question(question),
      _asked(asked)
{}

std::shared_ptr<IModalSetting> SampleGame::MakeConfirmation(std::string title, std::string text,
                                                            Delegate<void()> confirmed)
{
    // Only fills the setting; showing it is left to the caller.
    const auto question = std::make_shared<QuestionView::Setting>();
    question->Blueprint = _question;
    question->Title = std::move(title);
    question->Text = std::move(text);
    question->Confirmed = std::move(confirmed);
    return question;
}

void SampleGame::JoinBattle(const std::string& host, std::uint32_t port, const std::string& battleId)
{
    // The battle comes first although it is the last argument: host "local", port 80 and battle
    // "b7" give "b7 local:80".
    _asked->SetCaption(Format("{0} {1}:{2}", battleId, host, port));
}

void SampleGame::SwitchToNewMeta(const std::string& host, std::uint32_t port)
{
    _asked->SetCaption(Format("meta {0}:{1}", host, port));
}

void SampleGame::OpenTutorial() { _asked->SetCaption("tutorial"); }
void SampleGame::Launch() { _asked->SetCaption("launch"); }

// A new type with a Describe has to be added here too, or the table will not have it.
void RegisterGameTypes(TypeTable& types)
{
    types.Add<QuestionView>();
    types.Add<SampleRouter>();
    types.Add<WindowOpener>();
    types.Add<SampleBoot>();
}

}
