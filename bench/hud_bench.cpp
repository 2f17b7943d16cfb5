// The bars of the battle's HUD at 1920 x 1080: the real client on a staged battle, played by two thumbs.

#include "battle/foundation/components/client_components.h"
#include "bench/allocations.h"
#include "bench/real_client.h"
#include "bench/staged_client.h"
#include "client/battle/facade/battle_facade.h"
#include "client/battle/facade/feed_messages.h"
#include "client/battle/hud/controls/joystick_ability_button.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/camera_proxy.h"
#include "config/abilities/ability_config.h"
#include "engine/ecs/world.h"
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/scene/transform.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "tests/support/own_folders.h"
#include "tests/support/rehearsal/named_configs.h"
#include "tests/support/rehearsal/thumbs.h"

using namespace Lib::Engine;
using namespace App::Client::Battle;
using Rehearsal::Stage;

namespace
{

constexpr int FramesPerSecond = 60;

StagedClient client(1.0 / FramesPerSecond);
bool allHold = true;

void Bar(const std::string& what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what.c_str(), figure, limit, unit);
}

void Run(double seconds)
{
    for (int frame = 0; frame < seconds * FramesPerSecond; ++frame)
        client.Frame();
}

void Strike(Key key)
{
    Rehearsal::Keys keys;
    keys.Set(key, true);
    Run(0.3);
    keys.Set(key, false);
    Run(2);
}

void PublishKill()
{
    Lib::Basis::MessagePubSub::Instance().Publish<KillMessage>(
        {KillMessage::EntityType::Player, "Wolfsbane", KillMessage::EntityType::Enemy, "Korvin"});
}

// The most frames until the fighter is drawn elsewhere, over all moments between two ticks.
int FramesToFirstStep(Rehearsal::IBattleControls& controls, const std::function<void()>& getReady)
{
    using namespace Mechanic::Battle::Impl::Client;
    auto& entities = ECS::World::Default()->EntityManager();
    auto& view = entities.Get<IdentityProxy>(
        entities.SingletonEntity<Mechanic::Battle::Impl::Client::Component::TagClientSidePredicted>());

    int most = 0;
    for (int start = 0; start < 12; ++start)
    {
        getReady();
        // so that each start comes one frame later in its tick
        while (Clock::FrameNumber() % (2 * FramesPerSecond) != start)
            client.Frame();

        const auto before = view.GetTransform().Position();
        controls.Walk({start % 2 ? -1 : 1, 0});
        int frames = 0;
        for (; glm::distance(view.GetTransform().Position(), before) < 0.001f && frames < FramesPerSecond; ++frames)
            client.Frame();
        most = std::max(most, frames);

        controls.Walk({0, 0});
        Run(1);
    }
    return most;
}

void MeasureAnswer()
{
    Rehearsal::Keys keys;
    Rehearsal::Thumbs thumbs({});
    const int ofKey = FramesToFirstStep(keys, [] {});
    const int ofFinger = FramesToFirstStep(thumbs, [&] { thumbs.TouchStick(); });
    Bar("frames from a finger's move to the first drawn step, against a key's", ofFinger, ofKey);
}

// Only the canvases are drawn. The fighter walks in a small circle while the other thumb turns his aim.
void MeasurePlay()
{
    Strike(Key::Q);
    Strike(Key::E);
    Camera::Main()->SetEnabled(false);
    LeaveOutDrawing(false);

    Rehearsal::Thumbs thumbs({});
    auto play = [&](int frames) {
        double allocations = 0;
        for (int frame = 0; frame < frames; ++frame)
        {
            const float angle = float(Clock::Now()) * 4;
            thumbs.Walk({std::cos(angle), std::sin(angle)});
            thumbs.HoldAttack({std::sin(angle), std::cos(angle)});
            allocations += client.Frame().Allocations;
        }
        return allocations;
    };

    play(200);
    const auto layouts = CurrentCanvasStatistics().Layouts;
    Bar("1,000 frames of walking and aiming, two cooldowns running: allocations", play(1000), 0);
    Bar("the same: layouts", double(CurrentCanvasStatistics().Layouts - layouts), 0);

    std::vector<Views::SkillButton*> skills;
    FindAll(skills);
    if (std::ranges::count(skills, 0u, &Views::SkillButton::Charges) != 2)
        throw Error("The two cooldowns are not running.");

    for (int i = 0; i < 5; ++i)
        PublishKill();
    play(200);
    Bar("draw calls while aiming, with a full feed", CurrentCanvasStatistics().Draws, 25);
    Bar("filled area", CurrentCanvasStatistics().FilledScreens, 0.8, "screens");

    LeaveOutDrawing(true);
    FindFirst<Mechanic::Battle::Impl::Client::CameraProxy>()->Camera->SetEnabled(true);
}

double CountNodes()
{
    double count = 0;
    VisitAllNodes(true, [&](const SceneNode&) { return ++count, false; });
    return count;
}

void MeasureFeed()
{
    auto nodesAfter = [](int messages) {
        for (int i = 0; i < messages; ++i)
            PublishKill();
        // until the feed is empty again
        Run(messages * 0.7 + 8);
        return CountNodes();
    };
    const double early = nodesAfter(20);
    Bar("nodes after 1,000 feed messages, more or fewer than after 20", std::abs(nodesAfter(980) - early), 0);
}

std::map<std::string, double> PlayToResults(int battles)
{
    for (int i = 0; i < battles; ++i)
    {
        const auto stage = client.OpenStage({});
        Run(4);
        PublishKill();
        Strike(Key::Q);
        stage->Strike(Stage::Me, std::nullopt);
        while (!BattleFacade::Find()->BattleScope().State().BattleFinishData)
            client.Frame();
        Run(3);
        client.LeaveBattle();
        Run(3);
    }

    auto counts = RealClient::Census();
    counts["materials"] =
        double(std::ranges::count_if(LivingObjects(), [](auto* object) { return dynamic_cast<Material*>(object); }));
    return counts;
}

void MeasureRounds()
{
    const auto early = PlayToResults(2), late = PlayToResults(18);
    for (auto* what : {"nodes", "materials", "textures", "bus subscribers"})
        Bar(Format("{0} after 20 battles with a result, more or fewer than the {1} after 2", what, early.at(what)),
            std::abs(late.at(what) - early.at(what)), 0);
}

}

int main()
{
    const OwnFolders folders;
    client.Start([] { return double(ThreadAllocationCount); });
    Screen::Width = 1920;
    Screen::Height = 1080;
    LeaveOutDrawing(true);

    // they outlast the measurement
    for (auto* skill : {"Whirlwind", "StunStrike"})
        Rehearsal::ConfigNamed<Views::Configs::AbilityConfig>(skill).SetCooldownDuration(60);

    {
        const auto stage = client.OpenStage({});
        Run(5);
        MeasureAnswer();
        MeasurePlay();
        MeasureFeed();
        client.LeaveBattle();
    }
    MeasureRounds();

    StagedClient::Quit();
    return allHold ? 0 : 1;
}
