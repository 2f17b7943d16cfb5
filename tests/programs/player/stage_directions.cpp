// "do stage": a battle server inside the player, on the walk's clock. The table at the end tells the words.

#include "tests/programs/player/stage_directions.h"

#include "app/client/client_app.h"
#include "engine/base/error.h"
#include "engine/base/numbers.h"
#include "engine/loop/application.h"
#include "tests/programs/player/battle_short_cuts.h"
#include "tests/programs/player/player.h"
#include "tests/support/rehearsal/stage.h"

namespace Walks
{

using namespace Lib::Engine;
using App::Client::ClientApp;
using Rehearsal::Stage;

namespace
{

constexpr double loadLimit = 120;
constexpr double farthest = 2000;

std::unique_ptr<Stage> stage;

void CloseStage() { stage.reset(); }

Action OnStage(std::function<void(Stage& stage)> direct)
{
    return [direct](Player&) { direct(OpenStage()); };
}

Vector2 ReadPair(Words& words)
{
    const double x = words.Number("two numbers", -farthest, farthest);
    return {x, words.Number("a second number", -farthest, farthest)};
}

int ReadLevel(Words& words) { return words.Take("level") ? TruncTo<int>(words.Number("a level", 1, 100)) : 1; }

// one of the words that describe a fighter
bool ReadTrait(Words& words, Rehearsal::Role& role)
{
    if (words.Take("class"))
        role.Class = words.Word("a class");
    else if (words.Take("named"))
        role.Name = words.Text();
    else if (words.Take("female"))
        role.IsFemale = true;
    else if (words.Take("teammate"))
        role.IsTeammate = true;
    else
        return false;
    return true;
}

Rehearsal::Plan ReadPlan(Words& words)
{
    Rehearsal::Plan plan;
    while (true)
    {
        if (words.Take("near"))
            plan.Place = ReadPair(words);
        else if (words.Take("on"))
            plan.Map = words.Word("a map");
        else if (words.Take("squad"))
            plan.SquadCapacity = TruncTo<int>(words.Number("a squad's size", 1, 4));
        else if (words.Take("match"))
            plan.IsWholeMatch = true;
        else if (words.Take("winnable"))
            plan.IsWinnable = true;
        else if (words.Take("deployment"))
            plan.HasDeployment = true;
        else if (!ReadTrait(words, plan.Player))
            return plan;
    }
}

Action Open(Words& words)
{
    return [plan = ReadPlan(words)](Player& player) {
        if (!player.Client.IsRunning())
        {
            player.NoteOpening();
            player.Client.Boot({"-disableMeta"});
        }
        player.WaitUntil(loadLimit, [] { return Stage::ObstacleToOpening(); });

        stage.reset();
        stage = std::make_unique<Stage>(plan);
        Quitting().Add(CloseStage);
        player.WaitUntil(loadLimit, [] { return stage->Obstacle(); });
    };
}

Action Leave(Words&)
{
    return OnStage([](Stage& stage) { stage.Leave(); });
}

Action AddFighter(Words& words)
{
    auto name = words.Name();
    const auto place = ReadPair(words);
    Rehearsal::Role role{name};
    while (ReadTrait(words, role))
    {
    }
    return OnStage([=](Stage& stage) { stage.AddFighter(name, role, place); });
}

Action AddActor(Words& words)
{
    auto name = words.Name();
    const auto place = ReadPair(words);
    auto config = words.Word("an actor's config");
    return OnStage([=, isWild = words.Take("wild")](Stage& stage) { stage.AddActor(name, config, place, isWild); });
}

Action AddLoot(Words& words)
{
    const auto place = ReadPair(words);
    auto item = words.Word("an item");
    return OnStage([=, level = ReadLevel(words)](Stage& stage) { stage.AddLoot(item, place, level); });
}

template <void (Stage::*Direction)(const std::string&)>
Action WithName(Words& words)
{
    return OnStage([name = words.Name()](Stage& stage) { (stage.*Direction)(name); });
}

template <void (Stage::*Direction)(const std::string&, Vector2)>
Action WithNameAndPair(Words& words)
{
    auto name = words.Name();
    return OnStage([name, pair = ReadPair(words)](Stage& stage) { (stage.*Direction)(name, pair); });
}

template <void (Stage::*Direction)(const std::string&, Vector2)>
Action Place(Words& words)
{
    auto name = words.Name();
    return [name, place = ReadPair(words)](Player& player) {
        if (name != player.Setting.Absent)
            (OpenStage().*Direction)(name, place);
    };
}

Action Dress(Words& words)
{
    auto name = words.Name();
    auto item = words.Word("an item");
    auto color = words.Take("color") ? words.Word("a colour") : "";
    return OnStage([=, level = ReadLevel(words)](Stage& stage) { stage.Dress(name, item, color, level); });
}

Action SetHealth(Words& words)
{
    auto name = words.Name();
    const auto share = float(words.Number("percent", 0, 100) / 100);
    return OnStage([=](Stage& stage) { stage.SetHealth(name, share); });
}

Action Hurt(Words& words)
{
    auto name = words.Name();
    const auto amount = TruncTo<int>(words.Number("an amount of health", -100000, 100000));
    const bool isCritical = words.Take("critically");
    return OnStage([=](Stage& stage) { stage.Hurt(name, amount, isCritical); });
}

Action Kill(Words& words)
{
    auto name = words.Name();
    const auto killer = words.Take("by") ? std::optional(words.Name()) : std::nullopt;
    return OnStage([=](Stage& stage) { stage.Strike(name, killer); });
}

Action GiveStatus(Words& words)
{
    auto name = words.Name();
    auto status = words.Word("a status");
    const auto seconds = float(words.Number("seconds", 0, 3600));
    return OnStage([=](Stage& stage) { stage.GiveStatus(name, status, seconds); });
}

Action Cast(Words& words)
{
    constexpr double usualHold = 0.5;
    auto name = words.Name();
    auto ability = words.Word("an ability");
    const auto target = words.Take("at") ? std::optional(words.Name()) : std::nullopt;
    const auto way = target ? Vector2() : ReadPair(words);
    const double hold = words.Take("hold") ? words.Number("seconds", 0, 3600) : usualHold;
    return OnStage([=](Stage& stage) {
        stage.Cast(name, ability, target ? stage.PlaceOf(*target) - stage.PlaceOf(name) : way, hold);
    });
}

Action Clear(Words&)
{
    return OnStage([](Stage& stage) { stage.Clear(); });
}

Action HurryZone(Words& words)
{
    return [wanted = TruncTo<int>(words.Number("a stage of the zone", 0, 20))](Player& player) {
        OpenStage().Server.HurryZoneTo(wanted);
        player.WaitUntil(loadLimit, [&] {
            return OpenStage().Battle().GetDeathZone().CurrentIteration < wanted ? "the zone has no such stage" : "";
        });
    };
}

Action Visit(Words& words)
{
    return [point = ReadPair(words), settles = words.Take("settle")](Player& player) {
        constexpr double untilCameraRests = 0.6;
        if (settles)
            OpenStage().Server.SetOrigin(point);
        OpenStage().MoveOnMap(Stage::Me, point);
        player.Wait(untilCameraRests);
    };
}

Action SetCircle(Words& words)
{
    const auto set = words.Take("next") ? &Stage::SetNextCircle : &Stage::SetCircle;
    const auto centre = ReadPair(words);
    const auto radius = float(words.Number("a radius", 0, farthest));
    return OnStage([=](Stage& stage) { (stage.*set)(centre, radius); });
}

Action SetLine(Words& words)
{
    const double milliseconds = words.Number("milliseconds there and back", 0, 10000);
    const auto loss = TruncTo<int>(words.NumberIfAny("percent of loss", 0, 100).value_or(0));
    return OnStage([=](Stage& stage) {
        stage.Server.Line->DelaySeconds = milliseconds / 2000;
        stage.Server.Line->LossPercent = loss;
    });
}

Action DropLine(Words&)
{
    return OnStage([](Stage& stage) { stage.Server.Line->Drop(); });
}

Action SetTier(Words& words)
{
    using Mechanic::Settings::Model::GraphicsQualityTier;
    static constexpr std::string_view names[] = {"VeryLow", "Low", "Medium", "Good", "VeryGood"};
    const auto found = std::ranges::find(names, words.Word("a tier"));
    if (found == std::end(names))
        throw FormatError("the tiers are VeryLow, Low, Medium, Good and VeryGood");
    const auto tier = GraphicsQualityTier(int(GraphicsQualityTier::VeryLow) + (found - names));
    return [tier](Player&) { ClientApp::Instance().Settings.GraphicsQuality.SetValue(tier); };
}

// WHO is a name given here, or "me". X Y are units from where the player was put, y up the screen. Configs go by the
// names of their files. TRAITS are any of: class CLASS, female, teammate, named "TEXT". Only "open", "zone" and "visit"
// take time.
constexpr Command directions[] = {
    // [TRAITS] [on MAP] [near X Y on the map] [squad SIZE] [match] [winnable] [deployment], as Rehearsal::Plan tells.
    // It starts the client without a meta server, unless one runs
    {"open", Open},
    {"leave", Leave},                                // back to the menus
    {"fighter", AddFighter},                         // WHO X Y [TRAITS]
    {"actor", AddActor},                             // WHO X Y CONFIG [wild]: only a wild one acts by itself
    {"loot", AddLoot},                               // X Y ITEM [level N]
    {"clear", Clear},                                // takes all monsters, chests and loot away
    {"move", Place<&Stage::Move>},                   // WHO X Y
    {"turn", WithNameAndPair<&Stage::Turn>},         // WHO DX DY
    {"walk", WithNameAndPair<&Stage::Walk>},         // WHO DX DY: until the next one; 0 0 stops him
    {"cast", Cast},                                  // WHO ABILITY (DX DY | at WHO) [hold SECONDS]
    {"dress", Dress},                                // WHO ITEM [color COLOUR] [level N]
    {"health", SetHealth},                           // WHO PERCENT
    {"hurt", Hurt},                                  // WHO AMOUNT [critically]: a negative amount heals
    {"kill", Kill},                                  // WHO [by WHO]: else by the zone
    {"status", GiveStatus},                          // WHO STATUS SECONDS
    {"winner", WithName<&Stage::MarkAsWinner>},      // WHO
    {"astral", WithName<&Stage::SendToAstralWorld>}, // WHO
    {"exit", WithName<&Stage::LeaveAstralWorld>},    // WHO: begins to leave the astral world
    {"zone", HurryZone},                             // STAGE
    {"circle", SetCircle},                           // [next] X Y on the map, RADIUS: of the zone
    {"visit", Visit},                                // X Y on the map [settle: places count from there]
    {"bring", Place<&Stage::MoveOnMap>},             // WHO X Y on the map
    {"line", SetLine},                               // MILLISECONDS [PERCENT]: there and back; loss
    {"drop", DropLine},                              // the connection is lost once
    {"tier", SetTier},                               // TIER of graphics
};

}

Stage& OpenStage()
{
    if (!stage || !stage->Server.CurrentBattle())
        Fail("no stage is open");
    return *stage;
}

Action ReadStageDirection(Words& words) { return ReadOneOf(directions, words); }

}
