#include "battle/foundation/components/client_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "client/battle/input/pc_input_controller.h"
#include "client/battle/prediction/replay_commands_history_system.h"
#include "client/battle/transforms/smooth_transform_proxy.h"
#include "engine/loop/clock.h"
#include "engine/physics2d/scene_collider2d.h"
#include "engine_support/scene/layer_holder.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/message_union.h"
#include "tests/client/battle/prediction/rehearsal_test.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Client
{

using namespace Lib::Engine;
using App::Client::Battle::AbilityActionEnum;
using App::Client::Battle::InputCollector;
using App::Client::Battle::Views::PcInputController;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Component::Space::TransformComponent;
using enum App::Client::Battle::AbilityActionEventEnum;

// No screens: the test is the only control, and fills the keyboard's collector.
class Prediction : public RehearsalTest
{
protected:
    static constexpr auto Me = Rehearsal::Stage::Me;
    // what the rounding of positions on the wire may cost
    static constexpr float Rounding = 0.03f;

    Prediction()
        : RehearsalTest({{"Scenes/Meta.scene", R"({ "roots": [] })"}, {"Scenes/Battle.scene", R"({ "roots": [
              { "use": "Battle/BattleCamera", "name": "View", "SceneNodeEntity": {},
                "CameraProxy": { "Camera": "@View", "CameraRig": "@View", "VirtualCamera": "@View" } },
              { "name": "Keys", "PcInputController": {} }] })"}})
    {
        Enter();
        auto keyboard = FindFirst<PcInputController>();
        keyboard->SetEnabled(false);
        Controls = &keyboard->InputCollector;
    }

    // standing where he began, with all commands acknowledged
    void Begin(double delaySeconds, int lossPercent = 0)
    {
        Stage->Server.Line->DelaySeconds = delaySeconds;
        Stage->Server.Line->LossPercent = lossPercent;
        Controls->Clear();
        Run(30);
        Stage->Move(Me, {0, 0});
        Run(60);
        History().Plot.emplace();
    }

    static System::ReplayCommandsHistorySystem& History()
    {
        return *World().FindSystem<System::ReplayCommandsHistorySystem>();
    }

    static TransformComponent& Predicted()
    {
        auto& entities = World().EntityManager();
        return entities.Get<TransformComponent>(entities.SingletonEntity<TagMainPlayer>());
    }

    Vector2 PredictedPlace() { return Predicted().Position - Stage->Server.Origin(); }

    // by how much each server state has moved him, since Begin
    static std::vector<float> Corrections()
    {
        std::vector<float> corrections;
        auto& points = History().Plot->Predicted.Points;
        for (std::size_t i = 1; i < points.size(); ++i)
            if (points[i].Frame == points[i - 1].Frame)
                corrections.push_back(glm::distance(points[i].Position, points[i - 1].Position));
        return corrections;
    }

    InputCollector* Controls = nullptr;
};

TEST_F(Prediction, EachTickMakesARecordThatGoesOutThreeTimes)
{
    // Frames are parted by "/". In each: d, u, x = the attack is pressed, released, cancelled; p = a potion; > and 0 =
    // the stick; then as many ticks as it has dots. The same letters tell each record.
    const struct
    {
        std::string_view Frames, Records;
    } cases[] = {
        {"././.", "||"},         {">./././0.", ">|>|>|"}, {"d/d/du/.", "dddu"}, // frames without a tick lose nothing
        {">dp../.", ">dp|>d|>"}, // a second tick repeats only what is held
        {"du../x..", "du||x|"},
    };

    std::map<std::int32_t, std::vector<std::string>> heard;
    Stage->Server.Line->OnRequest.Add([&](auto&, const Lib::Net::Payload& bytes, auto&) {
        const auto call = Api::Protocol::Message::CALLS.Read(bytes);
        auto* input = dynamic_cast<const Shared::Component::Commands::CommandsCall*>(call.get());
        if (!input)
            return;
        auto& record = input->CommandsSnapshot;
        std::string text = record.MoveDirection == Vector2(1, 0) ? ">" : "";
        for (auto& fired : record.FiredAbilities)
            text += fired.Event == Pressed ? 'd' : fired.Event == Released ? 'u' : 'x';
        heard[record.Frame].push_back(text + std::string(record.FiredConsumables.size(), 'p'));
    });

    for (auto& c : cases)
    {
        Begin(0);
        const auto first = heard.rbegin()->first + 1;
        for (auto frame : c.Frames | std::views::split('/'))
        {
            for (char letter : frame)
                if (letter == '>')
                    Controls->AddToMovementJoystick({0.02f, 0});
                else if (letter == '0')
                    Controls->SetMovementJoystick({0, 0});
                else if (letter == 'p')
                    Controls->FireConsumableUse(0);
                else if (letter != '.')
                    Controls->FireAbilityUse(AbilityActionEnum::Attack, {},
                                             letter == 'd'   ? Pressed
                                             : letter == 'u' ? Released
                                                             : Canceled);
            RunFrame(Clock::FixedStep() * double(std::ranges::count(frame, '.')));
        }
        Run(10);

        std::string records;
        for (int i = 0; i < std::ranges::count(c.Frames, '.'); ++i)
        {
            auto& copies = heard[first + i];
            ASSERT_EQ(copies.size(), 3u) << c.Frames;
            records += (i > 0 ? "|" : "") + copies.front();
        }
        EXPECT_EQ(records, c.Records) << c.Frames;
    }
    Stage->Server.Line->OnRequest.RemoveAll();
}

TEST_F(Prediction, HeWalksAtOnceAndWhereTheServerWillHaveHim)
{
    for (auto [centre, size] : {std::pair<Vector2, Vector2>{{-4, 0}, {2, 12}}, {{0, -4}, {12, 2}}})
    {
        auto& wall = MakeNode("Wall");
        wall.SetLayer(LayerHolder::STATIC_OBSTACLES_LAYER);
        wall.GetTransform().SetPosition({Stage->Server.Origin() + centre, 0});
        wall.AddComponent<SceneCollider2D>()->SetBox(size);
    }

    const struct
    {
        const char* What;
        Vector2 Direction;
        int LossPercent;
        // in two seconds
        float LeastWay, MostWay;
    } cases[] = {
        {"open ground", {1, 1}, 0, 9, 11},     {"open ground with loss", {1, 0}, 5, 9, 11},
        {"a wall", {-1, 0}, 0, 2, 3},          {"along a wall", {-1, 0.4f}, 0, 4, 6},
        {"a corner", {-1, -0.8f}, 0, 3, 4.3f},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.What);
        Begin(0.15, c.LossPercent);
        Controls->SetMovementJoystick(c.Direction);
        RunFrame(Clock::FixedStep());
        EXPECT_GT(glm::length(PredictedPlace()), 0.3f);
        EXPECT_EQ(Stage->PlaceOf(Me), Vector2(0, 0));

        Run(116);
        Controls->SetMovementJoystick({0, 0});
        const auto end = PredictedPlace();
        Run(60);
        EXPECT_GT(glm::length(end), c.LeastWay);
        EXPECT_LT(glm::length(end), c.MostWay);
        EXPECT_LT(glm::distance(end, Stage->PlaceOf(Me)), Rounding);
        ASSERT_GT(Corrections().size(), 30u);
        EXPECT_LT(std::ranges::max(Corrections()), Rounding);
    }
}

TEST_F(Prediction, AStalledLineAndAStunComeAsCorrections)
{
    Begin(0.15);
    Controls->SetMovementJoystick({1, 0});
    Run(30);

    // The server runs dry, walks him on by itself, and acknowledges with a minus.
    Stage->Server.Line->LossPercent = 100;
    Run(30);
    Stage->Server.Line->LossPercent = 0;
    auto& entities = World().EntityManager();
    int negatives = 0;
    for (int frame = 0; frame < 60; ++frame)
    {
        Run(1);
        const auto last = entities.GetSingleton<Shared::Component::Snapshot::LastAcknowledgedFrameComponent>().Value;
        negatives += last < 0;
        if (last >= 0)
            ASSERT_EQ(History().CommandsSnapshotHistory().front().Snapshot.Frame, last + 1);
    }
    EXPECT_GT(negatives, 0);
    EXPECT_LT(std::ranges::max(Corrections()), 0.5f);

    Stage->GiveStatus(Me, "Stun", 1);
    Run(40);
    EXPECT_LT(glm::distance(PredictedPlace(), Stage->PlaceOf(Me)), Rounding);
    const auto stunnedAt = PredictedPlace();
    Run(60);
    EXPECT_GT(PredictedPlace().x, stunnedAt.x + 2);
}

// The client doesn't foresee it: each state of the server corrects him.
TEST_F(Prediction, ADashIsSeenWithoutJerks)
{
    Begin(0.15);
    auto& entities = World().EntityManager();
    auto& view = entities.Get<SmoothTransformProxy>(entities.SingletonEntity<Component::TagClientSidePredicted>());
    Vector3 place = view.GetTransform().Position();
    float step = 0, worstJerk = 0;

    Stage->Cast(Me, "Roll", {4, 0}, 0);
    for (int frame = 0; frame < 90; ++frame)
    {
        Run(1);
        const auto last = std::exchange(place, view.GetTransform().Position());
        const auto lastStep = std::exchange(step, glm::distance(last, place));
        worstJerk = std::max(worstJerk, std::abs(step - lastStep));
    }
    EXPECT_LT(worstJerk, 0.15f);
    EXPECT_GT(PredictedPlace().x, 3);
    EXPECT_LT(glm::distance(Vector2(place.x, place.z) - Stage->Server.Origin(), Stage->PlaceOf(Me)), Rounding);
}

TEST_F(Prediction, AHeldCastTurnsHimAndItsReleaseIsShownOnce)
{
    Begin(0.15);
    auto& entities = World().EntityManager();
    const ECS::Query predicted =
        entities.MakeQuery().All<Events::Payload::AbilityExecutionEvent, Component::ClientSideOnly>();
    const ECS::Query confirmed =
        entities.MakeQuery().All<Events::Payload::AbilityExecutionEvent, Component::TagDataFromServer>();
    int predictedBlows = 0, confirmedBlows = 0;
    auto tick = [&](auto event, std::optional<Vector2> aim) {
        Controls->FireAbilityUse(AbilityActionEnum::Attack, aim, event);
        RunFrame(Clock::FixedStep());
        predictedBlows += predicted.Count();
        confirmedBlows += confirmed.Count();
    };

    tick(Pressed, Vector2(-1, 0));
    EXPECT_NEAR(Predicted().Rotation, -std::numbers::pi / 2, 0.01);
    for (int i = 0; i < 8; ++i)
        tick(Pressed, Vector2(-1, 0));
    EXPECT_EQ(predictedBlows, 0);

    tick(Released, Vector2(-1, 0));
    EXPECT_EQ(predictedBlows, 1);
    EXPECT_EQ(confirmedBlows, 0);

    // neither the re-simulations nor the idle button repeat it
    for (int i = 0; i < 15; ++i)
        tick(Inactive, std::nullopt);
    EXPECT_EQ(predictedBlows, 1);
    EXPECT_EQ(confirmedBlows, 1);
}

}
