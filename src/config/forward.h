/*
 * Declares config classes by name, so that headers can hold pointers and AB references to them
 * without including their definitions. This also lets configs refer to each other in a circle. The
 * name alone isn't enough to derive from a class, to hold it by value or to read its members; code
 * that does so needs the header with the definition. Each declaration has to stand in the same
 * namespace as its definition, or it would name a different type.
 */
#pragma once

// All configs. Each is defined with its family.
namespace Mechanic::Battle::Impl::Shared::Configs
{

class AConsumableConfig;
class AItemModelConfigBase;
class AWearableItemConfig;
class AWearableMetaItemConfig;
class AbilityConfig;
class AdMegacrateConfig;
class AdPlacementsConfig;
class AstralWorldConfig;
class BattlePassConfig;
class BattlePassTasksConfig;
class BodyItemConfig;
class BodyItemModelConfig;
class BotConfig;
class BotCommanderPreset;
class BotGeneratorConfig;
class BotPreferences;
class BotPreset;
class BotsBankConfig;
class CardConfig;
class ChestSpawnConfig;
class ConsumableConfig;
class CrateConfig;
class CratesConfig;
class CurrencyIconConfig;
class CustomShaderStatusConfig;
class DeathZoneConfig;
class EffectConfig;
class FeedbackView;
class FloatingTextColorsConfig;
class FloatingTextConfig;
class FloatingTextConfigBundle;
class GameConfig;
class GameModeConfig;
class GearScoreConfig;
class HeadItemConfig;
class HeadItemModelConfig;
class IItemConfig;
class ItemColorConfig;
class ItemFuseConfig;
class ItemsConfig;
class LeagueConfig;
class LegsItemConfig;
class LegsItemModelConfig;
class LootConfig;
class LootDropTable;
class LootSpawnConfig;
class MannequinConfig;
class MatchmakingConfig;
class MetaTutorialConfig;
class MicroLeagueConfig;
class MicroLeagueScenariosConfig;
class MicroLeagueWithStagesConfig;
class MobSpawnConfig;
class NotificationConfig;
class OffersConfig;
class PlayerClassConfig;
class PlayerClassSetConfig;
class PlayerIconConfig;
class PlayerLootDropTable;
class PowerUpConfig;
class RateUsConfig;
class RewardConfig;
class RingItemConfig;
class ScenarioCollectionConfig;
class ScenarioConfig;
class SetItemsConfig;
class SkillsConfig;
class StartClassesConfig;
class StatConfig;
class StatsModifier;
class StatusConfig;
class StatusFeedbackView;
class StoreAdPlacementsConfig;
class StoreConfig;
class TeammateKnockDownConfig;
class TutorialConfig;
class VFxForDuration;
class WeaponConfig;
class WingsItemConfig;
class ZarvikopediaConfig;

}

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

class ASummonActorConfig;
class ActorConfig;
class ActorCategorySpawnConfig;
class MonsterConfig;
class PlayerPortalConfig;

}

namespace Mechanic::Battle::Impl::Shared::Configs::MicroLeague
{

// Another type than Configs::ScenarioConfig above. Inside this namespace the plain name means this
// one, so the outer one has to be qualified.
class ScenarioConfig;

}

namespace App::Settings::Resource
{

// These two live outside the Configs namespaces, so GameConfig writes their full names.
class BotsConfig;
class TeamConfig;

}

namespace Mechanic::Battle::Impl::Shared::Configs::Visibility
{

class VisibilityConfig;

}
