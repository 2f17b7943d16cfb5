/*
 * Plays short scripts of button events on one fighter and compares every tick, described as a line
 * of words, with the expected line. Caster turns the input words into a record, applies changes of
 * state on the way, processes the record, ticks the battle and describes the result. Describing
 * uses up the new effects and service lines, so it must happen once per tick. Each rule gets a new
 * Caster, so charges and statuses do not carry over.
 */
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "tests/battle/abilities/casting/casting_battle.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

#include <sstream>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using Component::Commands::CommandsSnapshot;
using Component::Inventory::ConsumableSlot;
using Mechanic::Inventory::Model::AbilityActionEnum;
using Mechanic::Inventory::Model::AbilityActionEventEnum;

// A fighter with an enemy in sight. What happens to him in a tick is written like this:
//
//     Bolt       the ability that he is casting, after the tick
//     Bolt=0.25  executed, with this preparation
//     -wc        what he may not do now: walk, rotate, cast, use instant consumables, update casts
//     ~Bolt      it has no charge left
//
// and then the events for his client.
class Caster
{
public:
    // The enemy is 5 away, within the radius of 8, so Chant, which requires a target, finds one.
    Caster()
    {
        Battle.CreateFighter({0, 5});
        Tick(""); // so that he may act
    }

    // Buttons are 1 to 3, Maneuver, Attack and Weapon; their events Pressed, Released, Inactive and Canceled.
    std::string Tick(const std::string& input)
    {
        CommandsSnapshot record;
        // Changes are applied while the line is read, so they precede its buttons wherever they
        // stand. Buttons are only gathered, in their written order, which "2P 1P" depends on.
        std::istringstream words(input);
        // A potion such as #0 also has two characters, so the # must be tested first.
        for (std::string word; words >> word;)
            if (word[0] == '#')
                record.FiredConsumables.push_back({std::uint16_t(word[1] - '0')});
            else if (word.size() == 2)
                record.FiredAbilities.push_back({Action(word[0]), {}, Event(word[1])});
            else
                Change(word);
        Battle.Process(Fighter, record);
        Battle.Battle.Tick();
        return Describe();
    }

private:
    static AbilityActionEnum Action(char button)
    {
        using enum AbilityActionEnum;
        // The digits count from 0 in the enum: '1' gives 0, which is Skill1.
        return button == 'M'   ? Maneuver
               : button == 'A' ? Attack
               : button == 'W' ? SwitchWeapon
                               : AbilityActionEnum(button - '1');
    }

    static AbilityActionEventEnum Event(char event)
    {
        using enum AbilityActionEventEnum;
        return event == 'P' ? Pressed : event == 'R' ? Released : event == 'C' ? Canceled : Inactive;
    }

    void Change(const std::string& change)
    {
        // Each change touches only this Caster's world. An unknown word fails the test, so a typo
        // cannot pass for an idle tick.
        if (change == "dead")
            Entities.Remove<Component::Stats::TagAlive>(Fighter);
        else if (change == "astral")
            Entities.Remove<Component::Stats::InRealWorld>(Fighter);
        else if (change == "silent")
            Entities.Add<Component::Motion::Status::SilenceStatus>(Fighter);
        else if (change == "slower")
            Entities.GetSingleton<App::Client::Shared::ABTesting::FeaturesData>().SlowerGameplayEnabled = true;
        else if (change == "drop")
            for (auto& slot : Entities.Get<ECS::Buffer<ConsumableSlot>>(Fighter))
                slot.Count = 0;
        else
            ADD_FAILURE() << change;
    }

    std::string Describe()
    {
        std::string text;
        auto add = [&](const std::string& word) { text += (text.empty() ? "" : " ") + word; };

        if (auto* casting = Entities.Find<Component::Casting::CastingComponent>(Fighter))
            add(casting->AbilityId().Resource()->Name());
        // Only effects new since the last tick are written. Preparation is the part of the casting
        // duration that was held: five ticks of Bolt give 0.25 of 1.32, about 0.066 a tick, and it
        // stops at 1.00.
        for (auto entity : Battle.TakeEffects())
        {
            auto& effect = Entities.Get<Component::Effect::EffectComponent>(entity);
            add(Lib::Engine::Format("{0}={1:F2}", effect.RootAbility.Resource()->Name(), effect.Preparation));
        }

        // No expected line contains a u, so updating a cast must stay allowed in every rule.
        auto& may = Entities.Get<Component::Movement::ActionPermissions>(Fighter);
        std::string forbidden = may.AllowWalk ? "" : "w";
        forbidden += may.AllowManualRotate ? "" : "r";
        forbidden += may.AllowRegularCast ? "" : "c";
        forbidden += may.AllowInstantConsumableCast ? "" : "i";
        forbidden += may.AllowUpdateCast ? "" : "u";
        if (!forbidden.empty())
            add("-" + forbidden);

        for (auto* name : {"Bolt", "Trance", "Chant", "Roll", "Slash", "Shot", "Gulp", "Brew"})
            if (!Battle.World.FindSystem<System::CooldownSystem>()->HasUnusedCooldownCharges(
                    Fighter, Battle.Id<Configs::AbilityConfig>(name)))
                add(std::string("~") + name);

        // These words bring their own space, since in the table they always follow another word.
        AddEvents<Events::Payload::AbilityCooldownEvent>(text, " cooldown");
        AddEvents<Events::Payload::AbilityCooldownUndoEvent>(text, " undo");
        AddEvents<Events::Payload::VFxForDurationEvent>(text, " broken");
        // Only lines that end in inventory count, one bag for each; the rest are dropped.
        for (auto& line : Battle.Services.TakeLines())
            text += line.ends_with("inventory") ? " bag" : "";
        return text;
    }

    template <class T>
    void AddEvents(std::string& text, const char* word)
    {
        ECS::Query events = Entities.MakeQuery().All<T>();
        for (int i = 0; i < events.Count(); ++i)
            text += word;
    }

    CastingBattle Battle;
    ECS::EntityManager& Entities = Battle.Entities;
    Entity Fighter = Battle.CreateFighter({0, 0});
};

}

TEST(Casting, FollowsTheButtons)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();

    // The input is repeated in each of the Ticks, and each must give Expected. Five times "1P"
    // thus also shows that pressing again does not restart the cast.
    struct Step
    {
        const char* Input;
        const char* Expected;
        int Ticks = 1;
    };
    // Chant takes 0.15 and two ticks make only 0.132, so it executes in the third. When a release
    // is lost, Inactive on the same button replaces it: two ticks were held, hence 0.10, and
    // Inactive on other buttons does nothing. Bolt would give way to Trance, but not once Trance
    // has no charge. A potion dropped during Brew still takes effect, but no bag follows.
    struct
    {
        const char* Rule;
        std::vector<Step> Steps;
    } cases[] = {
        {"held until the release", {{"1P", "Bolt", 5}, {"1R", "Bolt=0.25 ~Bolt"}, {"1R", "~Bolt undo"}}},
        {"a full preparation is the most", {{"1P", "Bolt", 30}, {"1R", "Bolt=1.00 ~Bolt"}}},
        {"pressed and released at once", {{"1P 1R", "Bolt=0.00 ~Bolt"}}},
        {"the press was lost", {{"1R", "Bolt=0.00 ~Bolt"}}},
        {"the release was lost", {{"1P", "Bolt"}, {"2I AI", "Bolt"}, {"1I", "Bolt=0.10 ~Bolt"}, {"1I", "~Bolt"}}},
        {"cancelled", {{"1P", "Bolt"}, {"1C", ""}, {"1I", ""}}},

        {"another skill takes over", {{"1P", "Bolt"}, {"2P", "Trance -wrc broken"}}},
        {"it may not", {{"2P", "Trance -wrc"}, {"1P", "Trance -wrc"}}},
        {"it may not in the same record either", {{"2P 1P", "Trance -wrc"}}},
        {"it has no charge", {{"2R", "Trance=0.00 -r ~Trance"}, {"1P", "Bolt ~Trance"}, {"2P", "Bolt ~Trance"}}},

        {"timed", {{"3P", "Chant -wr"}, {"", "Chant -wr"}, {"", "Chant=0.00 ~Chant cooldown"}}},
        {"instant", {{"MP", "Roll=0.00 ~Roll cooldown"}}},
        {"nobody rolls in a slower game", {{"slower MP", ""}, {"1P", "Bolt"}}},

        {"a gulp during a cast", {{"2P", "Trance -wrc"}, {"#0", "Trance Gulp=0.00 -wrc ~Gulp cooldown bag"}}},
        {"a brew takes time", {{"#1", "Brew -wrci", 2}, {"", "Brew=0.00 ~Brew cooldown bag"}}},
        {"dropped too late", {{"#1", "Brew -wrci"}, {"drop", "Brew -wrci"}, {"", "Brew=0.00 ~Brew cooldown"}}},
        {"nothing there", {{"drop #0 #1 #2 #9", ""}}},

        {"the other weapon", {{"AP", "Slash -wrci"}, {"WI", "Slash -wrci bag"}, {"AP", ""}, {"AP", "Shot -wrci"}}},

        {"silent", {{"silent 1P", ""}, {"silent AP", "Slash -wrci"}}},
        {"dead", {{"1P", "Bolt"}, {"dead 1P", ""}}},
        {"in the astral world", {{"astral 1P AP MP #0", ""}}},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Rule);
        // The log is made after the caster, so it exists only from the first scripted tick on.
        Caster caster;
        RecordedLog log;
        // Compared only after the last step, so a failure shows the whole course of the rule.
        std::vector<std::string> ticks, expected;
        for (auto& step : c.Steps)
            for (int i = 0; i < step.Ticks; ++i)
            {
                ticks.push_back(caster.Tick(step.Input));
                expected.push_back(step.Expected);
            }
        EXPECT_EQ(ticks, expected);
        EXPECT_EQ(log.Lines(), std::vector<std::string>{});
    }
}

}
