#include "client/battle/preloading/object_pool_preloader.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/nodes/health/apply_status.h"
#include "battle/abilities/nodes/views/vfx_node.h"
#include "battle/abilities/nodes/views/vfx_rope_node.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/model/battle_settings.h"
#include "battle/foundation/model/view_templates.h"
#include "client/battle/facade/battle_facade.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/app_settings/app_settings.h"
#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/scenes.h"
#include "engine_support/pooling/object_pool_manager.h"

namespace Lib::Engine::Pooling
{

using namespace Mechanic::Battle::Impl::Shared;
using App::Client::Battle::BattleFacade;
using Resources::ResourceId;
using Resources::ResourceProvider;

namespace
{

constexpr double SecondsBetweenRequests = 0.5;

void Preload(const SceneNode* blueprint, std::int64_t count)
{
    if (blueprint && count > 0)
        ObjectPoolManager::Instance().GetPool(blueprint).GrowPoolTo(
            int(std::min<std::int64_t>(count, ObjectPoolPreloader::MOST_COPIES)));
}

void Preload(const Engine::Component* view, std::int64_t count) { Preload(view ? &view->Node() : nullptr, count); }

template <class T>
const T* FindKnown(ResourceId<T> id)
{
    return id.Value() <= ResourceProvider::Instance().Resources<T>().size() ? id.Resource() : nullptr;
}

void PreloadViews(const NodeGraph::ParameterBag& parameters, std::int64_t count)
{
    for (auto& [name, parameter] : parameters)
        if (dynamic_cast<const NodeGraph::Parameter<Configs::FeedbackView*>*>(parameter.get()))
            Preload(parameter->GetValue<Configs::FeedbackView*>(), count);
}

void PreloadViews(const Configs::StatusConfig& status, std::int64_t count)
{
    Preload(status.GetsFeedBackView(Configs::Actor::MonsterFamily::Default).Get(), count);
    for (auto& [family, view] : status.MonsterFamilyToFeedbackView())
        Preload(view.Get(), count);
}

void PreloadViews(const Configs::AbilityConfig& ability, std::int32_t casters)
{
    const std::int64_t charges = ability.CooldownCount;
    const auto effects = std::min(ObjectPoolPreloader::MAX_VFX_OF_ONE_TYPE_PER_CHARGE, casters) * charges;
    const auto statuses = std::min(ObjectPoolPreloader::MAX_STATUS_OF_ONE_TYPE, casters) * charges;

    PreloadViews(ability.Parameters, effects);
    auto* effect = ability.Effect.Config();
    if (!effect)
        return;
    PreloadViews(effect->Parameters, effects);

    for (auto& [guid, node] : effect->Nodes)
    {
        if (auto* vfx = dynamic_cast<const Graph::VfxNode*>(node.get()))
            Preload(vfx->Vfx.VfxPreset.DefaultValue, effects);
        else if (auto* rope = dynamic_cast<const Graph::VfxRopeNode*>(node.get()))
            Preload(rope->Vfx.Vfx.Get(), effects);
        else if (auto* applier = dynamic_cast<const Graph::ApplyStatus*>(node.get()))
            if (auto& port = applier->ParametrizedStatusConfig; !port.IsConnected() && port.DefaultValue)
                PreloadViews(*port.DefaultValue, statuses);
    }
}

}

void ObjectPoolPreload::Describe(TypeBuilder<ObjectPoolPreload>& type)
{
    type.Define<SceneBehaviour>({FIELD(PreloadCount)});
}

void ObjectPoolPreloader::Describe(TypeBuilder<ObjectPoolPreloader>& type)
{
    type.Define<SceneBehaviour>({FIELD(_autoPreloadResources)});
}

void ObjectPoolPreloader::OnStarted()
{
    if (!App::Settings::AppSettings::ShouldRunClient())
        return Destroy(Node());
    if (BattleFacade::Find() && (!_autoPreloadResources || PreloadMarkedTemplates()))
        StartFiber(*this, AwaitBattleSettings());
}

std::int32_t ObjectPoolPreloader::CopiesInTime(std::int32_t preloadCount, float loadSeconds, float firstPassSeconds)
{
    const float timeLeft = TARGET_BATTLE_MAP_LOAD_TIME_SECONDS - loadSeconds;
    const float share = std::clamp(timeLeft / std::max(0.1f, 2 * firstPassSeconds), 0.0f, 1.0f);
    return std::max(1, TruncTo<std::int32_t>(share * (float(preloadCount) - 1)));
}

bool ObjectPoolPreloader::PreloadMarkedTemplates()
{
    auto& facade = Deref(BattleFacade::Find());
    auto marked = ResourceProvider::Instance().Resources<ObjectPoolPreload>();

    const double start = Clock::RealNow();
    for (auto* preload : marked)
        Preload(preload, 1);
    const auto firstPassSeconds = float(Clock::RealNow() - start);

    const float loadSeconds = facade.BattleLoadDurationSeconds();
    for (auto* preload : marked)
        Preload(preload, CopiesInTime(preload->PreloadCount, loadSeconds, firstPassSeconds));

    return facade.BattleLoadDurationSeconds() + firstPassSeconds <= TARGET_BATTLE_MAP_LOAD_TIME_SECONDS;
}

Fiber ObjectPoolPreloader::AwaitBattleSettings()
{
    while (auto* facade = BattleFacade::Find())
    {
        auto& settings = facade->BattleScope().State().BattleSettings;
        if (!settings.IsEmpty())
            co_return PreloadForBattle(settings);
        facade->GetBattleSettings();
        co_await Seconds(SecondsBetweenRequests);
    }
}

void ObjectPoolPreloader::PreloadForBattle(const Mechanic::Battle::Model::BattleSettings& settings)
{
    if (settings.IsEmpty())
        return;
    for (auto& [id, count] : *settings.MonsterToPreloadCount)
        if (auto* monster = FindKnown(id))
            Preload(monster->Blueprint.Get(), count);

    for (auto& [card, count] : *settings.CardsToPreloadCount)
        if (auto* config = FindKnown(card.ConfigId); config && config->Ability.Config())
            PreloadViews(*config->Ability.Config(), count);
}

}
