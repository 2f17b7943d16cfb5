#pragma once

#include "engine/assets/ref.h"
#include "engine/base/vectors.h"

namespace Lib::Engine
{
class ParticleSystem;
class Renderer;
}

namespace App::Client::Battle::Graphics::Streaming
{

// A pooled copy of a prototype. While nobody has it, its node is active and its renderer is off.
class AStreamingObject
{
public:
    explicit AStreamingObject(Lib::Engine::Renderer& renderer);
    virtual ~AStreamingObject() = default;

    // in the world; the scale is the local one
    void SetPosition(const Lib::Engine::Vector3& position, const Lib::Engine::Quaternion& rotation,
                     const Lib::Engine::Vector3& scale);
    Lib::Engine::Renderer& GetRenderer() const;
    virtual void Activate(bool isOn) = 0;

private:
    Lib::Engine::Ref<Lib::Engine::Renderer> _renderer;
};

class StreamingObjectRenderer final : public AStreamingObject
{
public:
    using AStreamingObject::AStreamingObject;
    void Activate(bool isOn) override;
};

class StreamingObjectParticleSystem final : public AStreamingObject
{
public:
    StreamingObjectParticleSystem(Lib::Engine::ParticleSystem& particleSystem, Lib::Engine::Renderer& renderer);
    void Activate(bool isOn) override;

private:
    Lib::Engine::Ref<Lib::Engine::ParticleSystem> _particleSystem;
};

}
