#include "client/presentation/ropes/vfx_rope_proxy.h"

#include "engine/describe/type_builder.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/transform.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Client
{

using Lib::Engine::Vector3;

void VfxRopeProxy::Bind(Lib::Engine::SceneNode& owner, Lib::Engine::SceneNode& target)
{
    _owner = &owner;
    _target = &target;
}

void VfxRopeProxy::UpdateRopeState()
{
    if (!_owner || !_target)
    {
        GetTransform().SetPosition({0, 0, 0});
        return SetLength(0);
    }

    auto end = _target->GetTransform().Position();
    auto way = _owner->GetTransform().Position() - end;
    // it lies level, whoever of them is thrown
    way.y = 0;
    GetTransform().SetPosition(end);
    SetLength(glm::length(way));
    if (_rope)
        _rope->GetTransform().SetRotation(Lib::Engine::LookRotation(way));

    static const int distance = Lib::Engine::ShaderPropertyId("_Distance");
    if (auto material = _ropeMeshRenderer ? _ropeMeshRenderer->OwnMaterial() : nullptr)
        material->SetFloat(distance, glm::length(way));
}

void VfxRopeProxy::SetLength(float length)
{
    if (!_rope)
        return;
    auto scale = _rope->GetTransform().LocalScale();
    _rope->GetTransform().SetLocalScale({scale.x, scale.y, length});
}

void VfxRopeProxy::OnDisabled()
{
    SetLength(0);
    _owner = nullptr;
    _target = nullptr;
}

void VfxRopeProxy::Describe(Lib::Engine::TypeBuilder<VfxRopeProxy>& type)
{
    type.Define<Lib::Engine::SceneBehaviour>({FIELD(_rope), FIELD(_ropeMeshRenderer)});
}

}
