#include "config/actors/monster_config.h"
#include "config/content_checks.h"
#include "engine/assets/content_checks.h"

namespace Mechanic
{

using Battle::Impl::Shared::Configs::Actor::MonsterConfig;
using Lib::Engine::ContentInspection;

static void CheckActors(ContentInspection& content)
{
    content.ForEach<MonsterConfig>([&](MonsterConfig& monster) {
        if (!monster.HasSkillCards())
            content.Report(monster, "_strategy", "a known strategy with all its cards", "none");
    });
}

void AddActorChecks() { Lib::Engine::ContentChecks::Add("actors", &CheckActors); }

}
