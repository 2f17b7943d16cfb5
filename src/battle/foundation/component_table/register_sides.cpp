/*
 * Registers the types that concern one side: bots, loot drops, healing and statistics for the
 * server, prediction, smoothing and view state for the client. None of them is among the
 * replicated names. Register() calls both functions without a condition, so a server process knows
 * the client's types too, and the reverse.
 */
#include "battle/foundation/component_table/registration.h"
#include "battle/foundation/components/attack_statistics.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/match/deaths/death_notification_timer.h"
#include "battle/match/healing/auto_heal_components.h"
#include "battle/match/loot/auto_loot_components.h"
#include "battle/match/loot/loot_drop_components.h"
#include "battle/match/monsters/mob_return_timer.h"

namespace Mechanic::Battle
{

void RegisterServerComponents(ComponentRegistration& types)
{
    using namespace Impl::Server::Bots::Execution;
    using namespace Impl::Server::Component;

    types.Add<TagDummy, BotIdComponent, BotGeneratorComponent, BotPresetComponent, NavigationTarget,
              BotMovementModeData>();
    types.Add<BotAbilityModeData, AbilityExecuteData, TagAbilityExecuted, LastExecutedAbility>();

    // These loot components are not replicated, whereas the events AutoLootTimerEvent and
    // LootPickedUpEvent are.
    types.Add<Loot::LootContainer, Loot::OnDeathEffect, Loot::LootCategory, Loot::AutoLootingComponent,
              Loot::TagTimerAutoLootComponent>();
    types.Add<AutoHeal::AutoHealCooldownTimer, AutoHeal::HealingTimer>();
    types.Add<Mob::TagTimerMobReturnCooldown, DeathNotificationTimer, AttackStatistics>();
}

void RegisterClientComponents(ComponentRegistration& types)
{
    using namespace Impl::Client::Component;

    types.Add<TagDataFromServer, PacketFrameComponent, TagReplay, ClientTime, SmoothDelayedServerTime,
              SmoothTransformDisabler, TagClientSidePredicted, ClientSideOnly, JoystickEvent, TargetingSpoilerTimers>();
    // The request and the timer are not replicated, whereas DestroyAfterFadeOut from the
    // foundation group is.
    types.Add<TagCameraTarget, TagHiddenByVisibilitySystem, TagHasChildComponent, ParentComponent,
              LootIconViewShiftComponent, DestroyAfterFadeOutRequest, DestroyAfterFadeOutTimer>();
}

}
