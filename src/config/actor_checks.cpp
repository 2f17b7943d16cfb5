#include "battle/actors/monster_config.h"
#include "battle/foundation/model/view_templates.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/content_checks.h"
#include "engine/assets/content_checks.h"
#include "engine/scene/scene_node.h"

namespace Mechanic
{

using Battle::Impl::Shared::Configs::Actor::MonsterConfig;
using Lib::Engine::ContentInspection;
using Lib::Engine::Format;

// A monster stops at its attack radius: a card that ends sooner would strike the air for ever.
static void CheckReach(ContentInspection& content, MonsterConfig& monster)
{
    using enum MonsterConfig::Strategy;
    auto cards = monster.MobCircleSkillStrategy.SkillCards;
    if (monster.SkillStrategy == MobOneSkillStrategy)
        cards = {monster.MobOneSkillStrategy.SkillCard};
    if (monster.SkillStrategy == MobMeleeRangedStrategy)
        cards = {monster.MobMeleeRangedStrategy.SkillCardRanged};

    for (auto& card : cards)
        if (auto* ability = card.DefaultConfig()->Ability.DefaultConfig();
            ability && ability->TargetsEnemy && ability->AutoAimRadius() < monster.AttackRadius)
            content.Report(monster, "AttackRadius",
                           Format("at most the reach of {0}, {1}", ability->Name(), ability->AutoAimRadius()),
                           Format("{0}", monster.AttackRadius));
}

static void CheckActors(ContentInspection& content)
{
    content.ForEach<MonsterConfig>([&](MonsterConfig& monster) {
        if (!monster.HasSkillCards())
            content.Report(monster, "_strategy", "a known strategy with all its cards", "none");
        else
            CheckReach(content, monster);

        // without it the monster's kills would read as the zone's
        if (monster.Blueprint && !monster.Blueprint->FindComponent<Battle::Impl::Shared::Configs::VfxMannequin>())
            content.Report(monster, "Blueprint", "a model with a VfxMannequin", monster.Blueprint->Name());

        if (monster.CaptureParams.IsCapturable && monster.CaptureParams.CaptureTime <= 0)
            content.Report(monster, "_captureParams.CaptureTime", "a time above 0",
                           Format("{0}", monster.CaptureParams.CaptureTime));
    });
}

void AddActorChecks() { Lib::Engine::ContentChecks::Add("actors", &CheckActors); }

}
