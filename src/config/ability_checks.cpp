#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/nodes/health/instant_health_nodes.h"
#include "battle/abilities/nodes/motion/motion_nodes.h"
#include "battle/abilities/nodes/values/parameter_node.h"
#include "battle/abilities/nodes/views/vfx_node.h"
#include "battle/abilities/nodes/views/vfx_rope_node.h"
#include "battle/foundation/model/view_templates.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/consumable_config.h"
#include "config/content_checks.h"
#include "config/content_variants.h"

#include <cmath>
#include <set>

namespace Mechanic
{

using namespace Battle::Impl::Shared::Configs;
namespace Graph = Battle::Impl::Shared::Graph;
using Battle::Impl::Shared::Graph::InstantDamage;
using Battle::Impl::Shared::Graph::MoveLaterallyNode;
using Lib::Engine::ContentInspection;
using Lib::Engine::Format;

static void CheckAbilities(ContentInspection& content)
{
    // else the caster loses his target in the tick in which he finds it
    content.ForEach<AbilityConfig>([&](AbilityConfig& ability) {
        if (ability.ForgetOffendedTargetRadius() < ability.AutoAimRadius())
            content.Report(ability, "_forgetOffendedTargetRadius",
                           Format("at least the radius of aiming, {0}", ability.AutoAimRadius()),
                           Format("{0}", ability.ForgetOffendedTargetRadius()));
    });

    // a held cast takes nothing from the slots, whichever variant is played
    content.ForEach<AConsumableConfig>([&](AConsumableConfig& consumable) {
        if (auto* used = consumable.AbilityConfig.DefaultConfig())
            ForEachVariant(content, *used, [&](AbilityConfig& variant) {
                if (variant.InteractiveCasting)
                    content.Report(consumable, "_abilityConfig", "an ability without InteractiveCasting",
                                   variant.Name());
            });
    });
}

static void CheckDamage(ContentInspection& content)
{
    content.ForEach<EffectConfig>([&](EffectConfig& graph) {
        for (auto& [guid, node] : graph.Nodes)
            if (auto* damage = dynamic_cast<InstantDamage*>(node.get());
                damage && damage->ValueChangeType == ValueChangeType::Absolute &&
                !damage->StatMultiplier.IsConnected() && std::isnan(damage->StatMultiplier.DefaultValue))
                content.Report(graph, "Nodes." + guid + ".StatMultiplier", "how much the attack counts", "nothing");
    });
}

static void CheckCurves(ContentInspection& content)
{
    content.ForEach<EffectConfig>([&](EffectConfig& graph) {
        for (auto& [guid, node] : graph.Nodes)
            if (auto* sway = dynamic_cast<MoveLaterallyNode*>(node.get());
                sway && !sway->Move.Curve.IsConnected() && !sway->Move.Curve.DefaultValue)
                content.Report(graph, "Nodes." + guid + ".Move.Curve", "a curve", "none");
    });
}

// Only its name and type tie a value to the nodes that read it.
static void CheckParameters(ContentInspection& content)
{
    std::set<std::pair<std::string_view, const Lib::Engine::TypeInfo*>> known;
    content.ForEach<EffectConfig>([&](EffectConfig& graph) {
        for (auto& [name, parameter] : graph.Parameters)
            if (parameter)
                known.emplace(name, &parameter->GetValueType());
        for (auto& [guid, node] : graph.Nodes)
            if (auto* reader = dynamic_cast<Graph::ParameterNode*>(node.get()))
            {
                auto* read = graph.Parameters.TryGetParameter(reader->GetParameterName());
                if (!read || &read->GetValueType() != reader->GetValueType())
                    content.Report(graph, "Nodes." + guid, "a parameter of this graph",
                                   Format("\"{0}\"", reader->GetParameterName()));
            }
    });
    content.ForEach<AbilityConfig>([&](AbilityConfig& ability) {
        for (auto& [name, parameter] : ability.Parameters)
            if (!parameter || !known.contains({name, &parameter->GetValueType()}))
                content.Report(ability, "Parameters", "a parameter of some graph", Format("\"{0}\"", name));
    });
}

static void CheckViews(ContentInspection& content)
{
    content.ForEach<EffectConfig>([&](EffectConfig& graph) {
        for (auto& [guid, node] : graph.Nodes)
        {
            auto* lasting = dynamic_cast<Graph::VfxNode*>(node.get());
            auto* timed = dynamic_cast<Graph::VfxForDurationNode*>(node.get());
            auto* rope = dynamic_cast<Graph::VfxRopeNode*>(node.get());
            if ((lasting && !lasting->Vfx.VfxPreset.IsConnected() && !lasting->Vfx.VfxPreset.DefaultValue) ||
                (timed && !timed->VfxForDuration) || (rope && !rope->Vfx.Vfx))
                content.Report(graph, "Nodes." + guid, "a view to show", "none");
        }
    });
}

void AddAbilityChecks()
{
    Lib::Engine::ContentChecks::Add("abilities", &CheckAbilities);
    Lib::Engine::ContentChecks::Add("damage", &CheckDamage);
    Lib::Engine::ContentChecks::Add("curves", &CheckCurves);
    Lib::Engine::ContentChecks::Add("parameters", &CheckParameters);
    Lib::Engine::ContentChecks::Add("views of abilities", &CheckViews);
}

}
