#include "engine/render/command_buffer.h"

namespace Lib::Engine
{

static std::vector<std::unique_ptr<CommandBuffer>>& Free()
{
    static std::vector<std::unique_ptr<CommandBuffer>> buffers;
    return buffers;
}

std::unique_ptr<CommandBuffer> CommandBufferPool::Take()
{
    if (Free().empty())
        return std::make_unique<CommandBuffer>();
    auto buffer = std::move(Free().back());
    Free().pop_back();
    return buffer;
}

void CommandBufferPool::Return(std::unique_ptr<CommandBuffer> buffer)
{
    buffer->Commands.clear();
    Free().push_back(std::move(buffer));
}

}
