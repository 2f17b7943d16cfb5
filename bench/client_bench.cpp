// The bars of the client in battle: two real clients that draw nothing, at 60 frames, against the program `game` over
// UDP, behind a relay that delays and drops datagrams. The second client is this program again.
//
//     client_bench [--seconds N] [--picture FILE]
//
// Both fighters walk side by side for N seconds on each line, 60 unless given. The picture shows the developer's plot
// on the bad line: x over the frames of commands, the server's in red and the predicted in green.

#include "app/client/client_app.h"
#include "app/client/client_environment.h"
#include "app/login/facade_builder.h"
#include "app/network_holder.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "bench/allocations.h"
#include "bench/bar.h"
#include "bench/child_process.h"
#include "bench/real_client.h"
#include "bots/path_finding/path_finding_job.h"
#include "client/battle/facade/battle_facade.h"
#include "client/battle/facade/feed_messages.h"
#include "client/battle/identities/create_identity_system.h"
#include "client/battle/input/commands_history_system.h"
#include "client/battle/input/pc_input_controller.h"
#include "client/battle/prediction/network_analytics_systems.h"
#include "client/battle/prediction/resimulation_systems.h"
#include "client/battle/transforms/smooth_transform_proxy.h"
#include "core/bus/message_pub_sub.h"
#include "engine/ecs/world.h"
#include "engine/loop/loop_state.h"
#include "engine/scene/transform.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/support/headless/web_fleet.h"
#include "tests/support/own_folders.h"
#include "tests/support/picture.h"
#include "tests/support/rehearsal/battle_controls.h"
#include "tests/support/rehearsal/stage.h"
#include "tests/support/relay.h"
#include "ui/modals/loading_screen_view.h"

namespace
{

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Client::System;
using namespace Mechanic::Battle::Impl::Shared::Component;
using namespace RealClient;
using App::Client::ClientApp;
using App::Client::Battle::BattleFacade;
using App::Client::Battle::DeathZoneMovementMessage;
using Mechanic::Battle::Impl::Client::PredictionPlot;
using Mechanic::Battle::Impl::Client::SmoothTransformProxy;
namespace ClientComponent = Mechanic::Battle::Impl::Client::Component;

constexpr auto MapName = "DebugMap";
// One way along the track; there and back takes 8 seconds.
constexpr double LegSeconds = 4;
constexpr float SmallCorrection = 0.03f;

// Without a meta server all clients have one account. This gives each his own id in battle.
class ServerAs final : public Lib::Net::IClientResource
{
public:
    ServerAs(Guid player, int port)
        : _player(player),
          _server(ClientApp::Instance().Environment().Builder().NetworkHolder().Network().CreateClientResource(
              "127.0.0.1", std::uint32_t(port), Headless::CannedFleet().CannedBattle().Uuid))
    {}

    std::shared_ptr<Lib::Net::IClientConnection> CreateConnection(const Guid&) override
    {
        return _server->CreateConnection(_player);
    }

private:
    const Guid _player;
    const std::shared_ptr<IClientResource> _server;
};

Guid IdOf(int player)
{
    Guid id;
    // Player 0 gets 1 as the last digit, so neither player has the all-zero id. The leader and the
    // follower work out their ids separately, and these have to agree with those Lead puts into
    // the fleet's battle.
    id.Digits.back() = std::uint8_t(player + 1);
    return id;
}

// May be called only within a battle; MeasureRounds asks Find itself for that reason. The helpers
// below look everything up anew on each call, as one battle follows another.
BattleFacade& Facade() { return *BattleFacade::Find(); }
ECS::World& World() { return *Facade().BattleScope().World(); }
ECS::EntityManager& Entities() { return World().EntityManager(); }
ECS::Entity OwnFighter() { return Entities().SingletonEntity<Snapshot::TagMainPlayer>(); }
ReplayCommandsHistorySystem& History() { return *World().FindSystem<ReplayCommandsHistorySystem>(); }
Vector2 OwnPlace() { return Entities().Get<Space::TransformComponent>(OwnFighter()).Position; }

// of the own fighter, or of the teammate
SmoothTransformProxy& ViewOf(bool isOwn)
{
    const auto own = Entities().Get<Identity>(OwnFighter()).Value;
    auto& views = *World().FindSystem<CreateIdentitySystem>();
    for (auto& [identity, info] : views.PlayerInfoMapping)
        if (isOwn ? identity == own : identity != own && info.Name.ends_with(" 2"))
            return Entities().Get<SmoothTransformProxy>(views.FindView(identity));
    throw Error("There is no such fighter.");
}

float DrawnX(const SmoothTransformProxy& view) { return view.GetTransform().Position().x; }

void AwaitMenus(double speed = 1)
{
    PlayUntil(
        [] { return Rehearsal::Stage::ObstacleToOpening().empty() && !UI::ModalWindows::LoadingScreenView::IsShown(); },
        speed);
}

void Enter(int player, int port, double speed = 1)
{
    auto& client = ClientApp::Instance();
    client.Facade()->Transitioned.Raise(
        client.Environment().Builder().CreateBattleFacade(std::make_shared<ServerAs>(IdOf(player), port), MapName, 2));
    PlayUntil([] { return Facade().BattleScope().State().DeploySettings && !ClientApp::Instance().PendingFacade(); },
              speed);
    Facade().ConfirmStartPosition();
    PlayUntil([] { return Facade().BattleScope().WorldReadyToPlay(); }, speed);
}

// One fighter on a straight track, eastwards and back. He turns by the machine's clock, and so with the other one.
class Walker
{
public:
    explicit Walker(int player) : _ground(MapName)
    {
        // the HUD shows its controls after its count
        Rest(5);
        FindFirst<App::Client::Battle::Views::PcInputController>()->InputCollector.FireAbilityUse(
            App::Client::Battle::AbilityActionEnum::ExitAstralWorld, {}, {});
        PlayUntil([] { return Entities().Has<Stats::InRealWorld>(OwnFighter()); });
        Rest(1);

        // a little less than a leg's way: he waits at each end, and so doesn't drift
        _length = Speed() * float(LegSeconds - 0.1);
        // FindTrack reads _length, so that is set before. Player 1 walks one unit beside player 0,
        // at the greater y.
        _westEnd = FindTrack() + Vector2(0, float(player));
    }

    Rehearsal::Keys Keys;

    static float Speed() { return Entities().Get<Stats::SpeedMax>(OwnFighter()).Value; }
    // The monotonic clock is the same for all processes of a machine, so both programs turn at one
    // moment without a message. At 13 s the leg is 1 s old, and as 13 mod 8 = 5 is past 4, the
    // direction is west.
    static double LegTime() { return std::fmod(SecondsOf(CLOCK_MONOTONIC), LegSeconds); }
    static float Direction() { return std::fmod(SecondsOf(CLOCK_MONOTONIC), 2 * LegSeconds) < LegSeconds ? 1 : -1; }

    void GoToTrack()
    {
        Pathfinding::PathFindingJob search(_ground);
        PlayUntil([&] {
            const auto route = search.FindPath(OwnPlace(), _westEnd);
            // Route points within 0.6 are passed over, or he would steer at the spot he stands on.
            // If none is farther away, he heads for the west end itself, until he is within 0.5 of
            // it.
            const auto turn =
                std::ranges::find_if(route, [](auto place) { return glm::distance(place, OwnPlace()) > 0.6f; });
            const bool isThere = glm::distance(OwnPlace(), _westEnd) < 0.5f;
            Keys.Walk(isThere ? Vector2(0, 0) : (turn == route.end() ? _westEnd : *turn) - OwnPlace());
            return isThere;
        });
    }

    bool IsOtherAtWestEnd() const
    {
        const auto place = ViewOf(false).GetTransform().Position();
        // The view's x and z are the plane's x and y. The added unit is player 1's track, so this
        // holds for player 0 alone.
        return glm::distance(Vector2(place.x, place.z), _westEnd + Vector2(0, 1)) < 1.5f;
    }

    // before each frame
    void Pace()
    {
        // At a speed of 5 the track is 5 * 3.9 = 19.5 long: he walks for 3.9 s and stands for the
        // last 0.1 s, until Direction changes its sign. Small delays on the way are made up there.
        const float along = OwnPlace().x - _westEnd.x;
        const bool isAtEnd = Direction() > 0 ? along >= _length : along <= 0;
        Keys.Walk({isAtEnd ? 0 : Direction(), 0});
    }

private:
    Vector2 FindTrack() const
    {
        // The strip reaches 2 beyond both ends of the track and from 1.5 below to 2.5 above it. As
        // the other fighter walks at 1 above, both have 1.5 to spare on either side.
        const auto isFree = [&](Vector2 start) {
            for (float x = -2; x < _length + 2; x += 0.5f)
                for (float y = -1.5f; y <= 2.5f; y += 0.5f)
                    if (!_ground.IsTraversable(start + Vector2(x, y)))
                        return false;
            return true;
        };
        // Rows are tried outwards from y = 540: 540, 541, 539, 542 and so on, each from x = 600
        // down to 581. The order is fixed, so two programs whose fighters are equally fast find
        // the same track.
        for (float aside = 0; aside < 30; ++aside)
            for (float y : {540 + aside, 540 - aside})
                for (float x = 600; x > 580; --x)
                    if (isFree({x, y}))
                        return {x, y};
        throw Error("The map has no free track.");
    }

    const Pathfinding::BakedGraphProvider _ground;
    float _length = 0;
    Vector2 _westEnd{0, 0};
};

struct Share
{
    int Good = 0, All = 0;

    void Count(bool isGood)
    {
        Good += isGood;
        ++All;
    }
    // 3 bad ones of 60 are 5 percent. With nothing counted the answer is 100, so that a
    // measurement that never took place breaks its bar.
    double PercentBad() const { return All > 0 ? 100.0 * (All - Good) / All : 100; }
};

struct Figures
{
    int FramesFromTick = 0, FramesFromKey = 0;
    int UnforcedCorrections = 0, BackwardFrames = 0, Snaps = 0;
    Share SmallCorrections, OwnSteps, OtherSteps;
};

// Judges each server state by how far it has moved the predicted fighter.
class CorrectionMeter
{
public:
    // A fresh plot drops the points of the line before. It outlives the meter, as DrawPlot reads
    // it later.
    explicit CorrectionMeter(Figures& figures) : _figures(figures) { History().Plot.emplace(); }

    // after each frame
    void Look()
    {
        auto& plot = *History().Plot;
        // Both counts are brought up to date before the early return, or the next look would take
        // old points for new ones. Without a new server state, or a prediction from before it,
        // there is nothing to judge.
        const auto known = std::exchange(_predictedCount, plot.Predicted.Points.size());
        if (std::exchange(_stateCount, plot.Acknowledged.Points.size()) == plot.Acknowledged.Points.size() ||
            known == 0)
            return;

        const auto before = plot.Predicted.Points[known - 1];
        // If the first new point is for the frame that was predicted last, that frame has been
        // simulated again. With frame 120 at x = 10.00 before and at 10.05 now, the fighter was
        // moved by 0.05, which is not small. Otherwise the server's newest point is compared.
        const bool wasResimulated = _predictedCount > known && plot.Predicted.Points[known].Frame == before.Frame;
        const auto after = wasResimulated ? plot.Predicted.Points[known] : plot.Acknowledged.Points.back();
        const bool isSmall = glm::distance(before.Position, after.Position) < SmallCorrection;
        _figures.SmallCorrections.Count(isSmall);

        const auto tick = Entities().Get<ClientComponent::PacketFrameComponent>(OwnFighter()).Value;
        const auto taken = Entities().Get<Snapshot::LastAcknowledgedFrameComponent>(OwnFighter()).Value;
        // Exactly one tick and one command since the last state. abs lets a negative frame serve
        // as predecessor: 42 follows on -41. A negative frame itself doesn't pass, as the right
        // side is at least 1.
        const bool tookOneCommand = tick == _tick + 1 && taken == std::abs(_taken) + 1;
        _figures.UnforcedCorrections += tookOneCommand && !isSmall;
        _tick = tick;
        _taken = taken;
    }

private:
    Figures& _figures;
    std::size_t _predictedCount = 0, _stateCount = 0;
    std::int32_t _tick = -2, _taken = 0;
};

void MeasureStarts(Walker& walker, Figures& figures)
{
    for (int start = 0; start < 8; ++start)
    {
        // each start meets the ticks at another moment
        Rest(1.5 + 0.01 * start);
        const float before = DrawnX(ViewOf(true));
        walker.Keys.Walk({start % 2 ? -1 : 1, 0});

        // The first check makes frames 0. sinceTick stays at -1 until the newest command holds a
        // move, becomes 0 on that check and then counts on. If the command and the drawn move both
        // show on the check with frames = 3, the start gives 3 and 0.
        int frames = -1, sinceTick = -1;
        PlayUntil([&] {
            auto history = History().CommandsSnapshotHistory();
            ++frames;
            sinceTick += sinceTick >= 0 || (!history.empty() && history.back().Snapshot.MoveDirection.x != 0);
            return DrawnX(ViewOf(true)) != before;
        });
        figures.FramesFromKey = std::max(figures.FramesFromKey, frames);
        figures.FramesFromTick = std::max(figures.FramesFromTick, sinceTick);
        Rest(0.3);
        walker.Keys.Walk({0, 0});
    }
}

void MeasureWalk(Walker& walker, double seconds, Figures& figures)
{
    // after a turn, until it is drawn in full
    constexpr double OwnTurnSeconds = 0.5, OtherTurnSeconds = 1, EndSeconds = 0.3;

    // on a busy machine the other one may still be on his way to the track
    PlayUntil([&] { return walker.IsOtherAtWestEnd(); });
    // Waiting for west and then for east catches the very beginning of a leg eastwards, when both
    // stand at the west end. A leg already under way is let pass.
    PlayUntil([] { return Walker::Direction() < 0; });
    PlayUntil([] { return Walker::Direction() > 0; });
    // Made after the waits, so the plot starts with the walk itself.
    CorrectionMeter corrections(figures);
    float own = DrawnX(ViewOf(true)), other = DrawnX(ViewOf(false));
    for (const double end = Clock::RealNow() + seconds; Clock::RealNow() < end;)
    {
        walker.Pace();
        PlayFrame();
        corrections.Look();

        // The step as a share of the way at full speed. At 5 units a second and 1/60 s that way is
        // 0.083; 0.083 in the leg's direction gives 1, a halt 0, and a step backwards is negative.
        // Snaps are counted at any time, around the turns too.
        const auto stepOf = [&](const SmoothTransformProxy& view, float& last) {
            const float way = DrawnX(view) - std::exchange(last, DrawnX(view));
            figures.Snaps += std::abs(way) > view.PositionSnapping;
            return way * Walker::Direction() / (Walker::Speed() * float(Clock::Delta()));
        };
        const float ownStep = stepOf(ViewOf(true), own), otherStep = stepOf(ViewOf(false), other);
        const double time = Walker::LegTime();
        // The last 0.3 s are left out, as the fighter may already stand at the end. That leaves
        // 0.5 to 3.7 s of a leg for the own view and 1 to 3.7 s for the other's.
        if (time > OwnTurnSeconds && time < LegSeconds - EndSeconds)
            figures.OwnSteps.Count(ownStep >= 0.5f && ownStep <= 1.5f);
        if (time > OtherTurnSeconds && time < LegSeconds - EndSeconds)
        {
            figures.OtherSteps.Count(otherStep >= 0.5f && otherStep <= 1.5f);
            figures.BackwardFrames += otherStep < 0;
        }
    }
    walker.Keys.Walk({0, 0});
}

void DrawPlot(const PredictionPlot& plot, const std::string& file)
{
    constexpr float Width = 80, Height = 24, FramesPerUnit = 3;
    Picture picture(int(Width), int(Height), 20, {255, 255, 255});
    const auto first = plot.Predicted.Points.front();
    // The predicted points go first and are twice as large, so a red one on top of a green one
    // leaves a green rim.
    for (auto [graph, colour, radius] : {std::tuple(&plot.Predicted, Colour{0, 170, 0}, 0.16f),
                                         std::tuple(&plot.Acknowledged, Colour{220, 0, 0}, 0.08f)})
        for (auto point : graph->Points)
        {
            // Three frames make one unit, so the width of 80 takes the first 240 frames. Both
            // graphs count from the first predicted point; the 2 keeps the start away from the
            // edge.
            const Vector2 place(float(point.Frame - first.Frame) / FramesPerUnit,
                                point.Position.x - first.Position.x + 2);
            picture.Fill(Placed(Circle(radius), {.Position = place}), colour);
        }
    picture.Write(file.c_str());
}

struct LineKind
{
    const char* Name;
    int LeastDelayMs, MostDelayMs, LossPercent;
    // in percent
    double MostCorrections, MostUnevenOfOther;
};

bool PrintFigures(const LineKind& line, const Figures& figures)
{
    bool holds = true;
    const auto print = [&](const char* what, double figure, double limit, const char* unit = "") {
        holds &= PrintBar(Format("{0}: {1}", line.Name, what).c_str(), figure, limit, unit);
    };
    print("frames from the tick that takes a key to the first drawn move", figures.FramesFromTick, 0);
    print("frames from key down to that move", figures.FramesFromKey, 7);
    print("corrections above 0.03 while the server took one command per tick", figures.UnforcedCorrections, 0);
    print("server states that correct by 0.03 or more", figures.SmallCorrections.PercentBad(), line.MostCorrections,
          "%");
    print("frames with an uneven step of the own view", figures.OwnSteps.PercentBad(), 8, "%");
    print("the same of the other's view", figures.OtherSteps.PercentBad(), line.MostUnevenOfOther, "%");
    print("frames in which the other's view goes backwards, or either snaps", figures.BackwardFrames + figures.Snaps,
          0);
    return holds;
}

// While it lives, the loop's steps and the world's systems are run one by one, and it counts what each allocates.
class AllocationMeter
{
public:
    AllocationMeter()
    {
        auto loop = _before;
        // The lambda takes a copy of the step as it was, with its original action, and the pointer
        // to this meter. So the old loop has to be back before the meter is gone, which the
        // destructor sees to.
        for (auto& phase : loop.Phases)
            for (auto& step : phase.Steps)
                step.Action = [this, step] { Run(step); };
        InstallLoop(std::move(loop));
    }
    ~AllocationMeter() { InstallLoop(_before); }

    std::map<std::string, std::size_t> Counts;

private:
    void Run(const LoopStep& step)
    {
        using enum StepKind;
        // For the three world steps the system group is run here in place of the step's action, so
        // that allocations are put down to single systems and not to the whole step.
        if (step.Kind == WorldInitialization && step.Action)
            return Run(*World().FindSystem<ECS::InitializationSystemGroup>());
        if (step.Kind == WorldSimulation && step.Action)
            return Run(*World().FindSystem<ECS::SimulationSystemGroup>());
        if (step.Kind == WorldPresentation && step.Action)
            return Run(*World().FindSystem<ECS::PresentationSystemGroup>());

        // The difference is worked out before Counts gets its entry, so the meter's own
        // allocations are not in it.
        const auto before = ThreadAllocationCount;
        step.Action ? step.Action() : RunStepWork(step.Kind);
        // in these the network is polled, and the fleet answers its server
        if (const auto made = ThreadAllocationCount - before;
            made > 0 && step.Kind != Fibers && step.Kind != PostedWork)
            Counts["step " + std::to_string(int(step.Kind))] += made;
    }

    void Run(ECS::System& system)
    {
        if (auto* group = dynamic_cast<ECS::SystemGroup*>(&system))
        {
            for (auto* member : group->Members())
                Run(*member);
            return;
        }

        const auto before = ThreadAllocationCount;
        system.Update();
        const bool sends =
            dynamic_cast<CommandsHistorySystem*>(&system) || dynamic_cast<SendNetworkStatisticsEventSystem*>(&system);
        if (const auto made = ThreadAllocationCount - before; made > 0 && !sends)
            Counts[system.Type().Name()] += made;
    }

    const FrameLoop _before = CurrentLoop();
};

// Frames in which a view comes or goes, or the storm is announced, are not steady, nor is the next one, which shows it.
double MeasureAllocations(Walker& walker)
{
    // A plot would go on growing, and with it the allocations.
    History().Plot.reset();
    for (int frame = 0; frame < 500; ++frame)
    {
        walker.Pace();
        PlayFrame();
    }

    AllocationMeter meter;
    std::map<std::string, std::size_t> counts;
    auto& views = World().FindSystem<CreateIdentitySystem>()->IdentityMap;
    int unsteady = 0, sinceChange = 0;
    // -1 makes the frame of the notice 0 and the next one 1, both unsteady; the frame after is 2
    // and counts. A changed view sets 0 directly, with the same result.
    auto notices =
        Lib::Basis::MessagePubSub::Instance().Subscribe<DeathZoneMovementMessage>([&](auto&) { sinceChange = -1; });
    for (int steady = 0; steady < 1000;)
    {
        const auto before = views;
        meter.Counts.clear();
        walker.Pace();
        PlayFrame();
        sinceChange = views == before ? sinceChange + 1 : 0;
        ++(sinceChange > 1 ? steady : unsteady);
        if (sinceChange > 1)
            for (auto& [name, count] : meter.Counts)
                counts[name] += count;
    }
    // The handler writes to a local variable, so it has to go before the function ends.
    notices.Dispose();
    walker.Keys.Walk({0, 0});

    std::printf("%d frames were not steady\n", unsteady);
    double sum = 0;
    for (auto& [name, count] : counts)
    {
        std::printf("%s has allocated %zu times\n", name.c_str(), count);
        sum += double(count);
    }
    return sum;
}

// He slides along a wall that is put beside him. The history is spoilt afterwards.
double MeasureResimulation()
{
    const Space::TransformComponent start(OwnPlace(), 0);
    auto& wall = CollisionScene2D::Main().Create(Shape2D::Box({40, 1}), {.Position = start.Position + Vector2(0, 1)},
                                                 LayerHolder::STATIC_OBSTACLES_LAYER);
    auto& history = History();
    auto& prepare = *World().FindSystem<InitReplayDataSystem>();
    auto& simulate = *World().FindSystem<SimulateReplayGroupSystem>();
    const auto fighter = OwnFighter();

    history._count = 0;
    // The frames end at INT32_MAX - 1, far above what a battle reaches. The direction (0.6, 0.8)
    // has length 1: 0.8 presses him against the wall and 0.6 takes him along it.
    for (int i = 0; i < 31; ++i)
        history.RecordCommandsToReplayHistory({INT32_MAX - 31 + i, {0.6f, 0.8f}, {}, {}});
    const auto resimulate = [&](std::size_t commands) {
        history._count = commands;
        // The same place and no replay tag before each call, so that no call builds on the one
        // before.
        Entities().Set(fighter, start);
        Entities().Remove<ClientComponent::TagReplay>(fighter);
        prepare.Update();
        simulate.Update();
    };
    const auto [one, all] = FastestCalls(30, 100, [&] { resimulate(1); }, [&] { resimulate(31); });
    history._count = 0;
    CollisionScene2D::Main().Destroy(wall);
    std::printf("re-simulating one command takes %.2f us, 31 take %.2f us\n", one * 1e6, all * 1e6);
    return all / one;
}

bool MeasureRounds(int port)
{
    constexpr double Haste = 4;
    const auto playRounds = [&](int count) {
        for (; count > 0; --count)
        {
            // Lead's battle is still running in the first round, so that round only leaves it.
            // Later ones enter directly at the server's port, without the relay.
            if (!BattleFacade::Find())
                Enter(0, port, Haste);
            Rest(1);
            Facade().Abandon();
            AwaitMenus(Haste);
        }
        Rest(3);
    };
    playRounds(5); // the graphics driver keeps the ground of the last two
    const auto early = Census();
    const double earlyHeap = HeapMegabytes();
    playRounds(8);
    const double middleHeap = HeapMegabytes();
    playRounds(7);
    // One store grows by 5.6 MB, once, in one of the first battles or a later one. A leak is seen in both halves.
    const double growth = std::min(middleHeap - earlyHeap, HeapMegabytes() - middleHeap);

    bool holds = true;
    for (auto& [name, count] : Census())
        holds &=
            PrintBar(Format("{0} after 20 battles, more or fewer than the {1} after 5", name, early.at(name)).c_str(),
                     std::abs(count - early.at(name)), 0);
    // With 200 MB after 5 battles, 206 after 13 and 206.5 after 20 the growth is min(6, 0.5) =
    // 0.5, and the bar holds. PrintBar stands before && so that it is printed in any case.
    return PrintBar("heap: what seven more battles add", growth, 1, "MB") && holds;
}

void Follow(int port)
{
    Enter(1, port);
    Walker walker(1);
    walker.GoToTrack();
    // The follower walks until ~ChildProcess in the leader sends SIGTERM.
    for (QuitOnSignals(); !IsQuitRequested(); PlayFrame())
        walker.Pace();
}

bool Lead(double seconds, const std::string& pictureFile)
{
    Headless::WebFleet fleet(0);
    fleet.PrintsReports = false;
    fleet.SetOpen(true);
    fleet.Fleet.NextBattle = fleet.Fleet.MakeBattle(std::array{IdOf(0), IdOf(1)}, 2);

    const int port = FreePort();
    const ChildProcess server({BUILD_FOLDER "/game", "--serverPort", std::to_string(port), "--metaIp", "127.0.0.1",
                               "--metaPort", std::to_string(fleet.Port()), "--metaApiAuthToken", "bench",
                               "--botsAmount", "0", "-debugWorld", "-disableDeath"});
    PlayUntil([&] { return !fleet.Fleet.NextBattle; });
    Rest(2);

    Relay relay(port);
    // Both clients go through the relay, so its settings hold for both. The objects end in reverse
    // order: first this program, then the relay, the server and the fleet.
    const ChildProcess follower({"/proc/self/exe", "--follow", std::to_string(relay.Port())});
    Enter(0, relay.Port());
    Walker walker(0);

    bool holds = true;
    for (auto& line : {LineKind{"bad line", 65, 85, 5, 10, 10}, LineKind{"delay alone", 65, 85, 0, 1, 2},
                       LineKind{"clean line", 0, 0, 0, 1, 2}})
    {
        relay.LeastDelayMs = line.LeastDelayMs;
        relay.MostDelayMs = line.MostDelayMs;
        relay.LossPercent = line.LossPercent;

        Figures figures;
        walker.GoToTrack();
        MeasureStarts(walker, figures);
        MeasureWalk(walker, seconds, figures);
        holds &= PrintFigures(line, figures);
        // Now or not at all: the next line's meter puts an empty plot in its place.
        if (line.LossPercent > 0 && !pictureFile.empty())
            DrawPlot(*History().Plot, pictureFile);
    }

    holds &= PrintBar("allocations in 1,000 steady frames, those of sending and receiving aside",
                      MeasureAllocations(walker), 0);
    holds &= PrintBar("re-simulating 31 commands beside a wall, against one", MeasureResimulation(), 35, "times");
    // MeasureRounds stands first, or a broken bar would skip it.
    return MeasureRounds(port) && holds;
}

}

int main(int count, char** arguments)
{
    const std::vector<std::string> words(arguments, arguments + count);
    const auto option = [&](std::string_view name, const char* otherwise) {
        const auto found = std::ranges::find(words, name);
        // The name has to be followed by another word; if it is missing or comes last, the
        // distance is 0 or 1 and the default is taken.
        return words.end() - found > 1 ? found[1] : otherwise;
    };

    const OwnFolders folders;
    StartClient({"-disableMeta", "-debugWorld"});
    LeaveOutDrawing(true);
    AwaitMenus();

    bool holds = true;
    // Port 0, the default, means that this program leads.
    if (const int port = std::stoi(option("--follow", "0")))
        Follow(port);
    else
        holds = Lead(std::stod(option("--seconds", "60")), option("--picture", ""));

    RequestQuit();
    RunLoop();
    return holds ? 0 : 1;
}
