#include "server/world/commands_receive_system.h"

#include "config/app_settings/app_settings.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

void CommandsReceiveSystem::OnCreate()
{
    _commandsProcessSystem = &Lib::Engine::Deref(World().FindSystem<CommandsProcessSystem>());
    if (App::Settings::AppSettings::ShouldPlotlineClientSidePrediction())
        Plot.emplace();
}

void CommandsReceiveSystem::AcceptInput(Entity player, const CommandsSnapshot& commandsSnapshot)
{
    if (!_buffers.Contains(player))
        _buffers.Add(player, CommandsBuffer(std::make_unique<CommandsBufferClientSidePredictionStrategy>(
                                 BUFFER_SIZE_CLIENT_SIDE_PREDICTION, BUFFER_FILL_SIZE_CLIENT_SIDE_PREDICTION)));
    _buffers.At(player).Add(commandsSnapshot);
}

void CommandsReceiveSystem::OnUpdate()
{
    for (auto& [player, buffer] : _buffers)
    {
        _commandsProcessSystem->ProcessInput(player, buffer.Take());
        if (!Plot)
            continue;
        if (Plot->size() == MostPoints)
            Plot->pop_front();
        Plot->push_back(buffer.WasCommandAvailable());
    }
}

}
