#include "battle/stats/status/over_time_status_system.h"

#include "battle/abilities/effects/combat_rules.h"
#include "battle/foundation/components/life_components.h"
#include "config/game_config/game_config_provider.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Motion::Status;
using Component::Subject;
using Component::Stats::Health;
using Component::Stats::TagDead;
using Component::Stats::TagKnockedDown;

template <class TStatus>
void OverTimeStatusSystem<TStatus>::OnCreate()
{
    _statusHolders = MakeQuery().template All<Subject, StatusHolder<TStatus>>();
}

template <class TStatus>
void OverTimeStatusSystem<TStatus>::OnUpdate()
{
    auto& entities = EntityManager();
    auto period = Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig.RefreshRate;

    _statusHolders.ForEach([&](Entity holder, Subject& subject, StatusHolder<TStatus>& status) {
        auto* clock = entities.template Find<OverTimeClock>(holder);
        if (!clock)
            clock = &entities.template Add<OverTimeClock>(holder);
        else if ((clock->TimeLeft -= Time().Delta) > EPS)
            return;

        auto target = subject.Entity;
        if (!entities.IsAlive(target) || entities.template Has<TagDead>(target) ||
            entities.template Has<TagKnockedDown>(target))
        {
            PostUpdateCommands().DestroyEntity(holder);
            return;
        }

        auto isImmune = status.IsNegative && IsImmuneToStatuses(entities, target);
        if (!isImmune && entities.template Has<Health>(target))
            // one bad status mustn't keep the others from acting
            Lib::Engine::Guard(this, [&] { status.Status.Update(*this, target, period); });
        clock->TimeLeft += period;
    });
}

template class OverTimeStatusSystem<DamageStatus>;
template class OverTimeStatusSystem<HealStatus>;

}
