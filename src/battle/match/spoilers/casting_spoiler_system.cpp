#include "battle/match/spoilers/casting_spoiler_system.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/nodes/views/i_casting_spoiler_node.h"
#include "config/abilities/ability_config.h"
#include "config/resources/resource_provider.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Configs::AbilityConfig;
using Lib::Engine::Format;
using Lib::Engine::Logging::DebugLogger;

void CastingSpoilerSystem::OnCreate()
{
    for (auto* ability : Lib::Engine::Resources::ResourceProvider::Instance().Resources<AbilityConfig>())
    {
        if (!ability->Effect)
            continue;

        // a bad graph costs its own shape only
        Shapes& shapes = _abilityToShapes[ability];
        try
        {
            shapes = ResolveSpoilerShapes(*ability);
        }
        catch (const std::exception& error)
        {
            auto* own = dynamic_cast<const Lib::Engine::Error*>(&error);
            DebugLogger::LogError(Format("Couldn't resolve spoiler for {0} {1} {2}", ability->Name(), error.what(),
                                         own ? own->StackText() : ""));
        }
    }
}

CastingSpoilerSystem::Shapes CastingSpoilerSystem::ResolveSpoilerShapes(const AbilityConfig& ability)
{
    std::vector<Graph::ICastingSpoilerNode*> nodes;
    for (auto& [guid, node] : ability.Effect->Nodes)
        if (auto* spoilerNode = dynamic_cast<Graph::ICastingSpoilerNode*>(node.get()))
            nodes.push_back(spoilerNode);

    if (nodes.size() > 1)
        DebugLogger::LogError(
            Format("{0} has {1} spoiler nodes. However, we don't support more than one spoiler node in effect.",
                   ability.Effect->Name(), nodes.size()));
    if (nodes.size() != 1)
        return {};

    auto shapeAt = [&](float preparation) {
        return nodes[0]->GetCastingSpoiler(Graph::EffectContext::CreateFake(*this, ability, preparation));
    };
    return {shapeAt(0), shapeAt(1)};
}

void CastingSpoilerSystem::GetCastingSpoiler(const AbilityConfig* abilityConfig, float preparation,
                                             Configs::ICastingSpoiler& castingSpoiler) const
{
    if (!abilityConfig)
        return DebugLogger::LogError("Tried to get spoiler for null ability.");

    auto found = _abilityToShapes.find(abilityConfig);
    if (found == _abilityToShapes.end())
        return DebugLogger::LogError("Tried to get spoiler for " + abilityConfig->Name() + ", but it was missing.");

    // without a minimum of its own kind it stays at its maximum
    const Shapes& shapes = found->second;
    castingSpoiler = shapes.Max;
    std::visit(
        [&]<class Shape>(Shape& shape) {
            if constexpr (!std::is_same_v<Shape, std::monostate>)
                if (auto* min = std::get_if<Shape>(&shapes.Min))
                    shape.LerpValues(*min, std::get<Shape>(shapes.Max), preparation);
        },
        castingSpoiler);
}

}
