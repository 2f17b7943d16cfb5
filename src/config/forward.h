#pragma once

// Configs that battle components name by their ids. Each is defined with its family.
namespace Mechanic::Battle::Impl::Shared::Configs
{

class AbilityConfig;
class EffectConfig;
class LootConfig;
class ScenarioConfig;
class StatusConfig;
class VFxForDuration;

}
