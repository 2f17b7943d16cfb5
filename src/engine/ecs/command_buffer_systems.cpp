#include "engine/ecs/command_buffer_systems.h"

namespace Lib::Engine::ECS
{

CommandBuffer& CommandBufferSystem::CreateCommandBuffer()
{
    if (_taken == _buffers.size())
        _buffers.push_back(std::make_unique<CommandBuffer>(EntityManager()));
    return *_buffers[_taken++];
}

void CommandBufferSystem::OnUpdate()
{
    // a played command may take another buffer
    for (std::size_t i = 0; i < _taken; ++i)
        _buffers[i]->Play(this);
    _taken = 0;
}

}
