#include "tests/programs/player/monkey.h"

#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "client/battle/facade/battle_facade.h"
#include "engine/base/error.h"
#include "engine/base/random.h"
#include "engine/base/rect_math.h"
#include "engine/base/type_name.h"
#include "engine/device/screen.h"
#include "engine/input/input.h"
#include "engine/loop/application.h"
#include "engine/render/camera.h"
#include "engine/scene/node_paths.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/graphic.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/controls/selectable.h"
#include "engine/ui/layout/layout.h"
#include "meta/battle_pass/battle_pass_messages.h"
#include "screens/meta_access.h"
#include "tests/programs/player/account_short_cuts.h"
#include "tests/programs/player/commands.h"
#include "tests/programs/player/line_short_cuts.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/servers.h"
#include "tests/programs/player/sight.h"
#include "tests/support/rehearsal/battle_sight.h"
#include "ui/modals/loading_screen_view.h"
#include "ui/modals/modal_manager.h"

#include <fmt/format.h>

#include <map>
#include <set>

namespace Walks
{

using namespace Lib::Engine;
using App::Client::Battle::BattleFacade;
using App::Client::Meta::MetaFacade;

namespace
{

// in seconds
constexpr double loadLimit = 120, tapSeconds = 0.1, answerTime = 0.5, arrivalTime = 2, matchingTime = 10;
constexpr double snapshotLimit = 180; // none comes while the players choose where to start, and a busy server is slow

constexpr std::chrono::seconds killPause(60); // real ones

// Who dies, and when: while the answer to a request to such a path is under way, or at any time.
struct Death
{
    const char* Name;
    const char* Moment = "";
    int Patience = 60; // seconds, and then he dies anyway
};

// what leads to such requests
constexpr std::string_view ordering[] = {"Buy",  "Improve", "Claim",  "Face",  "Accept",
                                         "Shop", "Armor",   "Battle", "Deploy"};

constexpr int matchTime = 300;

constexpr Death deaths[] = {
    {"meta"},
    {"battle"},
    {"client", "purchase"},
    {"meta", "player_finish", matchTime},
    {"battle"},
    {"client"},
    {"meta", "purchase"},
    {"battle", "player_finish", matchTime},
    {"client", "player_finish", matchTime},
    {"meta", "crate/open"},
    {"client", "crate/open"},
    {"meta", "level_up"},
};

constexpr int fewestBetweenStops = 30, mostBetweenStops = 150;
constexpr int mostPressesHome = 16; // a newcomer's guide leads by seven places, and every second press may do nothing

constexpr int thumb = 9; // a finger that no other action takes

constexpr float faintestControl = 0.02f;

bool IsLoading()
{
    using App::Client::ClientApp;
    return UI::ModalWindows::LoadingScreenView::IsShown() || !ClientApp::InstanceExists() ||
           !ClientApp::Instance().Facade() || ClientApp::Instance().PendingFacade();
}

bool IsBattleRunning()
{
    auto* battle = BattleFacade::Find();
    return battle && battle->BattleScope().World();
}

// the window on screen; empty without one
std::string CurrentWindow()
{
    auto& manager = UI::ModalWindows::ModalManager::Instance();
    if (manager.ActiveSetting())
        for (auto& view : manager.ViewParent().Children())
            if (view->IsActive() && !view->FindComponent<Camera>() && view->Name() != "BlockingPanel")
                return view->Name().substr(0, view->Name().find(' ')); // a number follows
    return {};
}

// the screen, and the window over it
std::string CurrentPlace()
{
    std::string place = IsBattleRunning() ? "battle" : "loading";
    if (auto* menus = MetaFacade::Find(); menus && !IsLoading())
    {
        const auto& route = *menus->Router.CurrentRoute().Value();
        place = ShortTypeName(typeid(route));
    }
    const auto window = CurrentWindow();
    return window.empty() ? place : place + " under " + window;
}

// What a finger can press now, by the names of the nodes: a list of a hundred rows counts as one.
using Controls = std::map<std::string, std::vector<Vector2>>;

// The graphics are listed once for all hits: this runs before each action.
Controls FindControls()
{
    Layout::Update();
    std::vector<PlacedGraphic> graphics;
    ListGraphics(graphics);
    std::erase_if(graphics, [](auto& placed) { return !placed.TakesHits; });

    Controls controls;
    std::set<const Selectable*> seen;
    for (auto& placed : graphics)
    {
        auto* control = placed.Shown->Node().FindComponentAbove<Selectable>().Get();
        if (!control || placed.Alpha <= faintestControl || !seen.insert(control).second || !control->TakesInput())
            continue;
        const auto centre = CenterOf(RectOf(*control).WorldRect());
        const auto hit = std::find_if(graphics.rbegin(), graphics.rend(), [&](auto& it) { return it.IsHitAt(centre); });
        if (hit != graphics.rend() && hit->Shown->Node().FindComponentAbove<Selectable>().Get() == control)
            controls[control->Node().Name()].push_back(centre);
    }
    return controls;
}

Obstacle ObstacleToMainScreen()
{
    auto* menus = MetaFacade::Find();
    if (!menus)
        return "the client is not in the menus";
    if (!dynamic_cast<const App::Client::Meta::Routes::MetaMainRoute*>(menus->Router.CurrentRoute().Value().get()))
        return "another screen is open";
    return FindControls().contains("Settings") ? "" : "something lies on top of the main screen";
}

// After a battle on a stage. Its menus have no server that could form another.
bool IsStageFree(const Player& player) { return !player.Time.IsReal() && ObstacleToMainScreen().empty(); }

class Monkey
{
public:
    Monkey(Player& player, bool isKilling)
        : _player(player),
          _isKilling(isKilling),
          _random(player.Setting.Seed * 1'000'003LL + player.Setting.NextStep * 10'007LL + player.Setting.ActionsDone)
    {}

    void Play(int actions);
    void GoHome();

private:
    template <std::size_t count>
    const char* Any(const char* const (&choices)[count])
    {
        return choices[_random.Next(0, count)];
    }
    double Any(double least, double most) { return std::lerp(least, most, _random.NextDouble()); }
    Vector2 AnyPlace() { return {Any(0, Screen::Width - 1), Any(0, Screen::Height - 1)}; }
    Vector2 AnyControl();
    Vector2 AnyWay();

    void Act();
    void Walk();
    void Stand();
    void Tap(Vector2 place, double seconds = tapSeconds);
    void Type();
    void Strike(Key key);
    void GoBack();
    void Say(std::string_view what);
    void SayPlace();

    void Hurry(bool isQuiet);
    void MakeTrouble();
    void RestartIfQuit();
    void KillInTime();
    void Kill(const std::string& name);
    void AwaitLoading();
    void ExpectWayOn();
    bool DoesBattleGoOn();
    void SeekBattle();
    void PressTowardsHome(int press);
    bool StaysAtHome();
    bool HoldsSameBelongings();
    void ExpectSame(std::string_view line);

    Player& _player;
    const bool _isKilling;
    const bool _hasBadLine = !_player.Setting.Trouble.empty();

    // On a bad line every second seed has a phone without a back key, so that each way on must be visible.
    const bool _hasBackKey = !_hasBadLine || _player.Setting.Seed % 2 == 0;

    RandomStream _random;
    std::string _place;
    std::map<std::string, int> _timesPressed; // by place and control
    std::chrono::steady_clock::time_point _nextKill = std::chrono::steady_clock::now() + killPause;
    bool _awaitsMoment = false; // the meta server may stop at any time
    bool _isWalking = false;
};

void Monkey::Say(std::string_view what)
{
    fmt::print("{:7.2f}  {:6}  {}\n", _player.Time.Now(), _player.Setting.ActionsDone, what);
    std::fflush(stdout);
}

void Monkey::SayPlace()
{
    if (auto place = CurrentPlace(); place != _place)
        Say("in " + (_place = std::move(place)));
}

Vector2 Monkey::AnyControl()
{
    auto controls = FindControls();
    if (controls.empty())
        return AnyPlace();
    if (auto orders = controls; _awaitsMoment && _random.Next(0, 2) == 0)
    {
        std::erase_if(orders, [](auto& control) { return std::ranges::count(ordering, control.first) == 0; });
        controls = orders.empty() ? controls : orders;
    }
    const auto any = [&] { return std::next(controls.begin(), _random.Next(0, std::int32_t(controls.size()))); };
    const auto timesPressed = [&](auto& control) { return _timesPressed[_place + control.first]; };

    // curious: of two he takes the one that he knows less
    const auto one = any(), other = any();
    const auto& [name, places] = timesPressed(*one) <= timesPressed(*other) ? *one : *other;
    ++_timesPressed[_place + name];
    const auto place = places[_random.Next(0, std::int32_t(places.size()))];
    Say(fmt::format("at {} {:.0f} {:.0f}", name, place.x, place.y));
    return place;
}

Vector2 Monkey::AnyWay()
{
    const double angle = Any(0, 2 * std::numbers::pi), length = Any(10, 900);
    return Vector2(std::cos(angle) * length, std::sin(angle) * length);
}

void Monkey::Tap(Vector2 place, double seconds)
{
    const int finger = _player.Hand.FreeFinger();
    _player.Hand.Press(finger, place);
    _player.Wait(seconds);
    _player.Hand.Release(finger);
}

void Monkey::GoBack() { _hasBackKey ? Strike(Key::Escape) : Tap(AnyControl()); }

void Monkey::Strike(Key key)
{
    Say(fmt::format("key {}", int(key)));
    _player.Hand.Strike(key, _random.Next(0, 4) == 0 ? Any(0, 1) : 0);
}

void Monkey::Type()
{
    static constexpr const char* texts[] = {
        "a",
        "Monkey",
        "жуж ё",
        "  ",
        "<size=900%>big</size>",
        "{0} {{x}} %s",
        "\xF0\x9F\x90\x92",
        "ABCD2345",
        "1234",
        "ALMA2345",
        "\"quoted\\",
        "-1",
        "a rather long text, which may be longer than any field likes to take",
    };
    const auto* text = Any(texts);
    Say(fmt::format("type {}", text));
    _player.Hand.Type(text);
}

// The thumb stays on the stick while other fingers act.
void Monkey::Walk()
{
    const bool wasWalking = _isWalking;
    Stand();
    if (wasWalking && _random.Next(0, 4) == 0)
        return Say("stand");
    Say("walk");
    _player.Hand.Press(thumb, {Any(0.1, 0.25) * Screen::Width, Any(0.2, 0.4) * Screen::Height});
    _player.Hand.Move(thumb, AnyWay(), Any(0.05, 0.3));
    _isWalking = true;
}

void Monkey::Stand()
{
    if (std::exchange(_isWalking, false))
        _player.Hand.Release(thumb);
}

void Monkey::Act()
{
    static constexpr Key gameKeys[] = {
        Key::W,         Key::A,      Key::S,      Key::D,      Key::Q,     Key::E,         Key::R, Key::Space,
        Key::LeftShift, Key::Digit1, Key::Digit2, Key::Digit3, Key::Enter, Key::Backspace, Key::M, Key::Tab};

    if (!IsBattleRunning())
        Stand();
    else if (_random.Next(0, 4) == 0)
        return Walk();

    // A battle's few windows are soon known, and after leaving the game it takes long to start again.
    if (const auto window = CurrentWindow();
        (window == "ConfirmationPopup" || (IsBattleRunning() && !window.empty())) && _random.Next(0, 2) == 0)
        return GoBack();

    const int dice = _random.Next(0, 100);
    if (Input::IsEnteringText() && dice < 60)
        return dice < 40 ? Type() : Strike(dice < 50 ? Key::Enter : Key::Backspace);
    if (dice < 58)
        return Tap(AnyControl());
    if (dice < 64)
    {
        // twice as fast as a screen changes
        const auto place = AnyControl();
        Tap(place, 0);
        return Tap(place, 0);
    }
    if (dice < 70)
        return Say("tap anywhere"), Tap(AnyPlace());
    if (dice < 82)
    {
        const auto place = _random.Next(0, 2) ? AnyControl() : AnyPlace();
        const auto way = AnyWay();
        Say(fmt::format("drag {:.0f} {:.0f} by {:.0f} {:.0f}", place.x, place.y, way.x, way.y));
        return _player.Hand.Drag(place, way, Any(0.05, 0.8));
    }
    if (dice < 88)
        return GoBack();
    if (dice < 94)
        return Strike(gameKeys[_random.Next(0, std::size(gameKeys))]);
    if (dice < 97)
    {
        const auto first = AnyControl();
        _player.Hand.Press(1, first);
        Tap(AnyControl());
        return _player.Hand.Release(1);
    }
    // The calendar of a second player would stand still.
    if (dice < 98 && _hasBadLine && !_player.Programs.HasPlayers())
    {
        Say("his login ends");
        return ChangeLine(_player, "expired");
    }
    Say("wait");
    _player.Wait(Any(0.2, 4));
}

void Monkey::Play(int actions)
{
    auto& done = _player.Setting.ActionsDone;
    _player.Client.MayQuit = true;
    _player.Time.LengthenFrames(2); // so that more of them can play at once
    AwaitLoading();
    MakeTrouble();
    for (int next = done + _random.Next(fewestBetweenStops, mostBetweenStops); done < actions || _awaitsMoment;)
    {
        Hurry(!IsLoading() && !BattleFacade::Find());
        SayPlace();
        if (IsStageFree(_player))
        {
            _player.RepeatOpening();
            SayPlace();
        }
        Act();
        ++done;
        if (_random.Next(0, 3) == 0)
            _player.Wait(Any(0, 0.6));
        RestartIfQuit();
        if (_isKilling)
            KillInTime();
        if (_awaitsMoment || (done < next && done < actions))
            continue;
        if (_hasBadLine)
            ChangeLine(_player, "calm");
        ExpectWayOn();
        if (MetaFacade::Find() && _player.Programs.IsRunning("battle"))
            SeekBattle();
        MakeTrouble();
        next = done + _random.Next(fewestBetweenStops, mostBetweenStops);
    }
    _player.Time.Hurry(false);
    _player.Time.LengthenFrames(1);
    _player.Client.MayQuit = false;
    done = 0;
}

// A line's trouble takes real seconds.
void Monkey::Hurry(bool isQuiet) { _player.Time.Hurry(isQuiet && !_hasBadLine); }

void Monkey::MakeTrouble()
{
    if (_hasBadLine)
        ChangeLine(_player, fmt::format("$TROUBLE seed={}", _player.Setting.Seed));
}

void Monkey::RestartIfQuit()
{
    if (!IsQuitRequested())
        return;
    Say("it has quit the game");
    if (_awaitsMoment)
        RestartServer(_player, "meta"); // whoever comes after it awaits none
    _player.RepeatStep();
    _player.Restart(Player::Farewell::Quit);
}

void Monkey::KillInTime()
{
    using std::chrono::steady_clock;
    const bool hasStopped = _awaitsMoment && _player.Programs.IsStopped("meta");
    if (steady_clock::now() < _nextKill && !hasStopped)
        return;

    const auto& death = deaths[(_player.Setting.Seed + _player.Setting.Kills) % std::size(deaths)];
    if (*death.Moment && !_awaitsMoment)
    {
        StopMetaServerAfter(_player, death.Moment, death.Patience);
        _awaitsMoment = true;
        _nextKill = steady_clock::now() + std::chrono::seconds(death.Patience + 1);
        return;
    }
    _awaitsMoment = false;
    ++_player.Setting.Kills;
    _nextKill = steady_clock::now() + killPause;
    Say(fmt::format("kills {}{}{}", death.Name, hasStopped ? " during " : "", hasStopped ? death.Moment : ""));
    Kill(death.Name);
}

void Monkey::Kill(const std::string& name)
{
    // whoever else dies, it still answers
    if (name != "meta")
        _player.Programs.Continue("meta");
    if (name == "client")
    {
        _player.RepeatStep();
        _player.Restart(Player::Farewell::None);
    }

    _player.Time.Hurry(false);
    if (name != "meta" || _player.Programs.IsStopped(name) || !MetaFacade::Find() || IsLoading())
        return RestartServer(_player, name);

    // What it has answered must outlive it. An account at rest shows that.
    ExpectSame("do held");
    const auto before = AskForAccount(_player);
    RestartServer(_player, name);
    for (auto& [path, answer] : AskForAccount(_player))
        if (answer != before.at(path))
            Fail(fmt::format("{} was answered {} before the restart, and {} after it", path, before.at(path), answer));
    ExpectSame("do held");
}

void Monkey::AwaitLoading()
{
    _player.Time.Hurry(false);
    _player.WaitUntil(loadLimit, [] { return IsLoading() ? "the loading screen stands" : ""; });
}

void Monkey::ExpectWayOn()
{
    Say("stops");
    Stand();
    for (int press = 0;; ++press)
    {
        AwaitLoading();
        Hurry(!BattleFacade::Find());
        _player.Wait(answerTime);
        if (IsBattleRunning() && DoesBattleGoOn())
            return;
        if (!IsLoading() && ObstacleToMainScreen().empty() && StaysAtHome() && HoldsSameBelongings())
            return;
        if (press >= mostPressesHome)
            Fail(fmt::format("{} presses have not led to the main screen: {}", press, ObstacleToMainScreen()));
        PressTowardsHome(press);
        RestartIfQuit();
    }
}

void Monkey::GoHome()
{
    _player.Client.MayQuit = true;
    ExpectWayOn();
    _player.Time.Hurry(false);
    _player.Client.MayQuit = false;
}

// At his usual speed he would be off again before any battle is formed.
void Monkey::SeekBattle()
{
    auto controls = FindControls();
    if (!controls.contains("Battle"))
        return;
    Tap(controls["Battle"].front());
    for (const double end = _player.Time.Now() + matchingTime; _player.Time.Now() < end && MetaFacade::Find();)
        _player.RunFrame();
}

void Monkey::PressTowardsHome(int press)
{
    // what a player would read as the way out, or else the way on
    static constexpr const char* names[] = {"Close", "Back", "Continue", "Cancel", "Leave", "Later", "Accept", "All"};

    const auto before = Sight().Tree();
    if (_hasBackKey)
        Strike(Key::Escape);
    _player.Wait(answerTime);
    if (IsLoading() || (IsBattleRunning() && CurrentWindow().empty()))
        return;

    // it may have helped; but a guide's hand, as one example, moves by itself
    if (_hasBackKey && press % 2 == 0 && Sight().Tree() != before)
        return;

    const auto controls = FindControls();
    for (auto* name : names)
        if (auto found = controls.find(name); found != controls.end())
        {
            Say(fmt::format("press {}: {}", press, name));
            return Tap(found->second.front());
        }
    Tap(AnyControl());
}

// It must, unless a message says that its server is gone. Then the presses lead home.
bool Monkey::DoesBattleGoOn()
{
    _player.Time.Hurry(false); // it may have begun just now

    // that message waits until the settings close
    if (auto controls = FindControls(); CurrentWindow() == "SettingsMenuModalView" && controls.contains("Close"))
        Tap(controls["Close"].front());

    Rehearsal::BattleSight sight;
    bool isServerGone = false;
    _player.WaitUntil(snapshotLimit, [&] {
        sight.Look();
        isServerGone = CurrentWindow() == "SimpleModalView";
        return isServerGone || !sight.IsInBattle() || sight.HasNews() ? "" : "the battle has stopped";
    });
    return !isServerGone;
}

// What was bought last may still come, and cover the main screen.
bool Monkey::StaysAtHome()
{
    _player.Time.Hurry(false);
    _player.Wait(arrivalTime);
    return !IsLoading() && ObstacleToMainScreen().empty();
}

// False: a late crate covers the main screen, or a battle has begun. Then the presses lead on.
bool Monkey::HoldsSameBelongings()
{
    try
    {
        ExpectSame("do held gold MainScreen/Gold/Amount");
        ExpectSame("do held crystals MainScreen/Crystals/Amount");

        // the menus ask for it only when its screen opens, and opening a crate may be one of its tasks
        App::Client::Meta::Views::PublishMessage<Mechanic::BattlePass::Messages::RequestBattlePassInfoMessage>();
        ExpectSame("do held pass");
        return true;
    }
    catch (const AssertionError&)
    {
        if (ObstacleToMainScreen().empty())
            throw;
        return false;
    }
}

// Unless a battle begins meanwhile: then the menus, and all that they hold, are gone.
void Monkey::ExpectSame(std::string_view line)
{
    if (_player.Setting.DeviceGuid.empty() || !MetaFacade::Find())
        return;
    try
    {
        Words words(line);
        ReadCommand(words)(_player);
    }
    catch (const AssertionError&)
    {
        if (MetaFacade::Find())
            throw;
    }
}

}

Action GoHome(Words&)
{
    return [](Player& player) { Monkey(player, false).GoHome(); };
}

Action LetMonkeyPlay(Words& words)
{
    const int count = int(words.Number("a count of actions", 1, 1e6));
    return [count, isKilling = words.Take("killing")](Player& player) { Monkey(player, isKilling).Play(count); };
}

}
