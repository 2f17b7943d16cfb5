#pragma once

#include "engine/ecs/system_schedule.h"
#include "engine/loop/guard.h"
#include "engine/render/command_buffer.h"
#include "engine/scene/scene_node.h"

#include <memory>
#include <optional>
#include <utility>

// Changes that are undone at the end of a block.

namespace Lib::Engine::Scopes
{

// Systems that name no group go into this one.
class OverrideDefaultComponentSystemGroup
{
public:
    explicit OverrideDefaultComponentSystemGroup(ECS::GroupType groupType)
        : _previousDefaultComponentSystemGroup(ECS::SetDefaultComponentSystemGroup(groupType))
    {}

    OverrideDefaultComponentSystemGroup(OverrideDefaultComponentSystemGroup&& other) noexcept
        : _previousDefaultComponentSystemGroup(std::exchange(other._previousDefaultComponentSystemGroup, std::nullopt))
    {}

    ~OverrideDefaultComponentSystemGroup()
    {
        if (_previousDefaultComponentSystemGroup)
            ECS::SetDefaultComponentSystemGroup(*_previousDefaultComponentSystemGroup);
    }

private:
    std::optional<ECS::GroupType> _previousDefaultComponentSystemGroup;
};

// An empty command buffer on loan.
class ReleasableCommandBuffer
{
public:
    ReleasableCommandBuffer() : _buffer(CommandBufferPool::Take()) {}
    ReleasableCommandBuffer(ReleasableCommandBuffer&&) noexcept = default;

    ~ReleasableCommandBuffer()
    {
        if (_buffer)
            CommandBufferPool::Return(std::move(_buffer));
    }

    Engine::CommandBuffer& CommandBuffer() const { return *_buffer; }

private:
    std::unique_ptr<Engine::CommandBuffer> _buffer;
};

// Switches a node off, and on again if it was on and nobody else has done so.
class TemporarilyDisabledSceneNode
{
public:
    explicit TemporarilyDisabledSceneNode(SceneNode& node) : _obj(&node), _wasActive(node.IsActive())
    {
        node.SetActive(false);
    }

    explicit TemporarilyDisabledSceneNode(Component& component) : TemporarilyDisabledSceneNode(component.Node()) {}

    TemporarilyDisabledSceneNode(TemporarilyDisabledSceneNode&& other) noexcept
        : _obj(std::exchange(other._obj, nullptr)),
          _wasActive(other._wasActive)
    {}

    ~TemporarilyDisabledSceneNode()
    {
        if (_wasActive && _obj && !_obj->IsActive())
            Guard(nullptr, [&] { _obj->SetActive(true); });
    }

private:
    Ref<SceneNode> _obj;
    bool _wasActive;
};

}
