#include "engine/ecs/command_buffer.h"

#include "engine/base/engine_log.h"

#include <cstring>

namespace Lib::Engine::ECS
{

Entity CommandBuffer::CreateEntity(const Archetype& types)
{
    auto entity = _entities.Reserve();
    Record(Kind::Create, entity, NoType, &types, sizeof(types));
    return entity;
}

void CommandBuffer::Record(Kind kind, Entity entity, ComponentType type, const void* bytes, std::size_t size,
                           Apply apply)
{
    Command command{entity, apply, static_cast<std::uint32_t>(size), type, kind};
    auto start = _recorded.size();
    // Room for a busy tick at once: from nothing it would grow again and again, until late in a match.
    constexpr std::size_t usualBlocks = 256;
    _recorded.reserve(usualBlocks);
    _recorded.resize(start + command.Blocks());
    std::memcpy(static_cast<void*>(&_recorded[start]), &command, sizeof(command));
    if (size > 0)
        std::memcpy(reinterpret_cast<std::byte*>(&_recorded[start]) + sizeof(command), bytes, size);
}

const CommandBuffer::Command* CommandBuffer::At(std::size_t block) const
{
    return block < _playing.size() ? reinterpret_cast<const Command*>(&_playing[block]) : nullptr;
}

void CommandBuffer::Play(const ILogContext* context)
{
    if (_recorded.empty() || _isPlaying)
        return;

    _isPlaying = true;
    std::swap(_recorded, _playing);
    std::size_t next = 0;
    while (auto* command = At(next))
    {
        next += command->Blocks();
        try
        {
            Play(*command, next);
        }
        catch (...)
        {
            EngineLog::Exception(std::current_exception(), context);
        }
    }
    _playing.clear();
    _isPlaying = false;
}

void CommandBuffer::Play(const Command& command, std::size_t next)
{
    void* component;
    switch (command.Action)
    {
    case Kind::Create:
        Create(command, next);
        return;
    case Kind::Destroy:
        _entities.DestroyEntity(command.Target);
        return;
    case Kind::Remove:
        _entities.Remove(command.Target, command.Type);
        return;
    case Kind::Add:
        if (!_entities.IsAlive(command.Target))
            return;
        component = _entities.Add(command.Target, command.Type);
        break;
    default:
        component = _entities.Find(command.Target, command.Type);
        if (!component)
            return;
    }

    if (command.Change)
        command.Change(component, command.Bytes(), command.Size);
    else
        std::memcpy(component, command.Bytes(), command.Size);
}

// Joins the new entity with what is added to it at once: one creation costs far less than many changes.
void CommandBuffer::Create(const Command& command, std::size_t next)
{
    Archetype types;
    std::memcpy(static_cast<void*>(&types), command.Bytes(), sizeof(types));
    while (auto* following = At(next))
    {
        if (following->Target != command.Target)
            break;
        if (following->Action == Kind::Add)
            types.Add(following->Type);
        else if (following->Action != Kind::Append)
            break;
        next += following->Blocks();
    }
    _entities.CreateReserved(command.Target, types);
}

}
