/*
 * Runs the tutorial server step by step with a scripted player, until his battle result arrives or
 * ten minutes of game time are over. PlayTutorials sets up one server, one line and one player id,
 * and hands them to PlayTutorial for one start class after another. There a Pupil is made as soon
 * as the player is deployed, and from then on he plays after each server update. He picks his
 * action by the script's current stage, gathers it in one input and sends that over the line.
 */
#include "tests/programs/match/tutorial_lesson.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/tutorial_components.h"
#include "battle/foundation/space/transform_component.h"
#include "bots/path_finding/path_finding_job.h"
#include "config/ab/ab_config.h"
#include "config/abilities/ability_config.h"
#include "config/app_settings/app_settings.h"
#include "config/app_settings/player_settings.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/events/result_events.h"
#include "server/managers/tutorial_server_environment.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "server/world/battle_services.h"
#include "tests/programs/match/reporter.h"
#include "tests/support/headless/local_line.h"
#include "tests/support/own_folders.h"
#include "tests/support/staged/match.h"
#include "tests/support/ticked_wall_clock.h"

#include <glm/geometric.hpp>

#include <string>
#include <utility>
#include <vector>

namespace Headless
{

using namespace Api::Protocol::Message;
using namespace Lib::Engine;
using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared::Component;
using namespace Mechanic::Battle::Tutorial;
using Button = Mechanic::Inventory::Model::AbilityActionEnum;
using ButtonEvent = Mechanic::Inventory::Model::AbilityActionEventEnum;

namespace
{

// Does what the current stage asks, and fights the duel as a novice. He reads the server's world, but acts only by a
// player's calls.
class Pupil
{
public:
    // The members are initialised in the order of their declaration, whatever this list says:
    // _novice and the queries need _entities and _fighter, so these must stay declared before
    // them. The fighter is looked up once, so the player has to be deployed by now, and the battle
    // and the line must outlive the pupil.
    Pupil(Impl::Server::BattleWorld& battle, LocalLine& line, const Guid& id)
        : _line(line),
          _id(id),
          _entities(battle.Entities()),
          _fighter(battle.GetPlayerSubject(id).Entity),
          _novice(battle, _fighter),
          _search(battle.Services().Ground),
          _opponents(_entities.MakeQuery().All<Stats::TagAlive, Impl::Server::Component::StageID>()),
          _loot(_entities.MakeQuery().All<Loot::LootComponent, Space::TransformComponent, Identity>())
    {}

    // The first branch that fits wins, so the order matters: the duel has an opponent too, but
    // must go to the novice and not to the plain Fight. A target position counts only while no
    // opponent is alive.
    void Play(const BattleTutorialManager& script)
    {
        // Starts from nothing, or the buttons and consumables of the last tick would be sent
        // again.
        _input = {};
        ++_frame;
        if (auto* stage = script.CurrentStage().Value(); stage && stage->StageUID == "duel")
            Duel();
        else if (auto* cast = script.CurrentStageAsType<WaitForCastStage>())
            Cast(*cast);
        else if (_opponents.Count() > 0)
            Fight(PlaceOf(_opponents.Entities().front()));
        else if (script.TargetPosition)
            WalkTo(*script.TargetPosition);

        // Not a further branch, because he has to walk to the loot as well: both can happen in one
        // tick.
        if (script.CurrentStageAsType<WaitForEquipmentStage>())
            PickUp();
        // Comes after the branches, as Duel replaces the whole input and with it the frame number.
        _input.Frame = _frame;
        _line.Call(_id, std::make_shared<Commands::CommandsCall>(_input));
    }

    Vector2 Place() const { return PlaceOf(_fighter); }

    // Adds up the losses; healing takes nothing off.
    std::int32_t HealthLostInDuel = 0;

private:
    // How near he must be to hit or to pick up. It also scales his aim.
    static constexpr float ArmsLength = 1.8f;

    Vector2 PlaceOf(Entity entity) const { return _entities.Get<Space::TransformComponent>(entity).Position; }

    void Duel()
    {
        _input = _novice.Play();
        auto health = _entities.Get<Stats::Health>(_fighter).Value;
        // The first tick compares with 0 and so adds nothing. After that a fall from 100 to 80
        // adds 20, and a rise from 80 to 90 adds 0.
        HealthLostInDuel += std::max(0, std::exchange(_health, health) - health);
    }

    void WalkTo(Vector2 goal)
    {
        // a route begins with the cell that he stands in
        auto route = _search.FindPath(Place(), goal);
        // Heads for the next cell of the route. A route of one cell or none leaves no next cell,
        // so he goes straight for the goal. If he stands exactly on it, the length is 0 and he
        // doesn't move, as normalizing would divide by zero.
        auto way = (route.size() > 1 ? route[1] : goal) - Place();
        if (glm::length(way) > 0)
            _input.MoveDirection = glm::normalize(way);
    }

    void Fight(Vector2 opponent)
    {
        auto way = opponent - Place();
        if (glm::length(way) > ArmsLength)
            return WalkTo(opponent);
        // Within reach this vector is at most 1 long: an opponent 0.9 away gives a length of 0.5.
        HoldAndRelease(Button::Attack, way / ArmsLength);
    }

    // Repeated in each tick until the script leaves the stage. A roll needs a button held and let
    // go, while a consumable is fired by its entry alone.
    void Cast(const WaitForCastStage& stage)
    {
        if (stage.Ability->Name() == "Roll")
            HoldAndRelease(Button::Maneuver, {1, 0});
        else
            _input.FiredConsumables.push_back({0});
    }

    // The phase comes from the pupil's frame count, not from the moment when he begins to press.
    // If he begins at frame 37, he presses in 37 to 39 and releases at 40; later holds last 19
    // ticks.
    void HoldAndRelease(Button button, Vector2 direction)
    {
        constexpr int Ticks = 20;
        _input.FiredAbilities.push_back(
            {button, direction, _frame % Ticks == 0 ? ButtonEvent::Released : ButtonEvent::Pressed});
    }

    // Asks for one item a tick, the first in reach, and leaves the rest to later ticks.
    void PickUp()
    {
        for (auto loot : std::vector(_loot.Entities()))
            if (glm::distance(PlaceOf(loot), Place()) < ArmsLength)
                return _line.Call(_id,
                                  std::make_shared<Calls::BattleCollectLootCall>(_entities.Get<Identity>(loot).Value));
    }

    LocalLine& _line;
    const Guid _id;
    ECS::EntityManager& _entities;
    const Entity _fighter;
    Staged::Novice _novice;
    Pathfinding::PathFindingJob _search;
    ECS::Query _opponents;
    ECS::Query _loot;
    Commands::CommandsSnapshot _input;
    std::int32_t _frame = 0;
    std::int32_t _health = 0;
};

bool PlayTutorial(App::Server::TutorialServerEnvironment& server, LocalLine& line, const Guid& player)
{
    constexpr double LongestLesson = 10 * 60;

    // as the client does
    Staged::OpenMap(std::string(App::Settings::AppSettings::GetTutorialSceneName()));
    line.Call(player, std::make_shared<Calls::BattleInvalidateCall>());

    std::optional<Pupil> pupil;
    const ABattleTutorialStage* lastStage = nullptr;
    // Counts simulated seconds, so the limit doesn't depend on how fast the machine is.
    for (double now = 0; now < LongestLesson; now += Clock::FixedStep())
    {
        RunFrame(Clock::FixedStep());
        server.OnUpdate();
        // A result that comes before there is a pupil is taken from the inbox and dropped, so it
        // can't end this lesson.
        for (auto& event : line.InboxOf(player).Take())
            if (auto* result = dynamic_cast<const Events::BattleResultEvent*>(event.get()); result && pupil)
            {
                auto outcome = result->PlayerFinishData.Outcome;
                std::puts(Format("{0}  outcome {1}; the duel cost him {2} health", Staged::MinutesOf(now), outcome,
                                 pupil->HealthLostInDuel)
                              .c_str());
                return outcome == Model::BattlePlayerFinishData::MatchResult::Tutorial;
            }

        auto& script = BattleTutorialManager::Instance();
        // Prints a stage when it differs from the one before, not once a tick. Between stages the
        // pointer is null and lastStage keeps its value.
        if (auto* stage = script.CurrentStage().Value(); stage && std::exchange(lastStage, stage) != stage)
            std::puts(Format("{0}  {1}", Staged::MinutesOf(now), stage->StageUID).c_str());

        auto* battle = server.GetBattleManager().CurrentBattle();
        // Waits for the deployment, since the constructor looks up the player's entity.
        if (!pupil && battle && battle->IsPlayerDeployed(player))
            pupil.emplace(*battle, line, player);
        if (pupil)
            pupil->Play(script);
    }
    auto place = pupil ? pupil->Place() : Vector2();
    std::printf("WRONG: the tutorial doesn't end; he stands at %.1f, %.1f\n", place.x, place.y);
    return false;
}

}

bool PlayTutorials()
{
    // Declared before the server, so that the folders and the clock outlast it.
    const OwnFolders folders;
    const TickedWallClock clock;
    // Seeded once for all the lessons: a change in one can alter the random numbers of those that
    // follow.
    Random::Reseed(1);

    App::Server::TutorialServerEnvironment server;
    LocalLine line;
    line.Bind(server.InitRouter());

    bool isSound = true;
    const auto player = Guid::New();
    server.SetPlayer(player);
    const std::pair<const char*, std::vector<std::string>> pupils[] = {
        {"Melee", {}},
        {"Mage", {}},
        {"Range", {"SlowerGameplay_target"}}, // where nobody can roll, that lesson is skipped
    };
    for (auto& [startClass, flags] : pupils)
    {
        std::printf("start class %s\n", startClass);
        // The flags and the start class must be set before the lesson begins.
        server.UpdateTutorialFlags(flags);
        App::Settings::PlayerSettings::SavePlayerStartClass({startClass, "Pupil"});
        isSound = isSound && PlayTutorial(server, line, player);
    }
    server.OnDestroy();
    line.Unbind();
    return isSound;
}

}
