#include "client/presentation/streaming/streaming_object.h"

#include "engine/particles/particle_system.h"
#include "engine/render/renderer.h"
#include "engine/scene/transform.h"

namespace App::Client::Battle::Graphics::Streaming
{

using namespace Lib::Engine;

AStreamingObject::AStreamingObject(Renderer& renderer) : _renderer(&renderer) {}

void AStreamingObject::SetPosition(const Vector3& position, const Quaternion& rotation, const Vector3& scale)
{
    auto& transform = _renderer->GetTransform();
    transform.SetPosition(position);
    transform.SetRotation(rotation);
    transform.SetLocalScale(scale);
}

Renderer& AStreamingObject::GetRenderer() const { return *_renderer; }

void StreamingObjectRenderer::Activate(bool isOn) { GetRenderer().SetEnabled(isOn); }

StreamingObjectParticleSystem::StreamingObjectParticleSystem(ParticleSystem& particleSystem, Renderer& renderer)
    : AStreamingObject(renderer),
      _particleSystem(&particleSystem)
{}

void StreamingObjectParticleSystem::Activate(bool isOn)
{
    GetRenderer().SetEnabled(isOn);
    if (isOn)
        _particleSystem->Play(false);
    else
        _particleSystem->Stop(false, true);
}

}
