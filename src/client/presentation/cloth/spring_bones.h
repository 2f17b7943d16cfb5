#pragma once

#include "engine/base/curve.h"
#include "engine/base/vectors.h"
#include "engine/scene/scene_behaviour.h"

#include <span>
#include <vector>

namespace Lib::Engine
{

class Animator;

}

// Capes and hair. After the animation of a frame, each bone of a chain moves its tip as a mass on a spring would, keeps
// it at its length and out of some spheres, and turns part of the way towards it. Forces count per frame.
namespace App::Client::Battle::Graphics::ClothSimulation
{

class SpringCollider final : public Lib::Engine::SceneBehaviour
{
public:
    float Radius() const { return _radius; }

    static void Describe(Lib::Engine::TypeBuilder<SpringCollider>& type);

private:
    float _radius = 0.5f;
};

class SpringBone final : public Lib::Engine::SceneBehaviour
{
public:
    float Radius() const { return _radius; }
    Lib::Engine::Transform& Tip() const;

    // A bone that overrides them keeps its own.
    void SetForces(float stiffness, float drag);

    // The tip is at rest where it stands now.
    void Restart();

    void UpdateSpring(float dynamicRatio, float seconds, std::span<const Lib::Engine::Ref<SpringCollider>> colliders);

    static void Describe(Lib::Engine::TypeBuilder<SpringBone>& type);

private:
    void OnCreated() override;

    Lib::Engine::Ref<Lib::Engine::Transform> _child; // at its tip
    Lib::Engine::Vector3 _boneAxis{-1, 0, 0};        // towards the tip, in its own space
    float _radius = 0.05f;                           // of the tip
    float _dynamicRatioThreshold = 0;
    bool _overrideForces = false;
    float _stiffnessForce = 0.01f;
    float _dragForce = 0.07f;
    Lib::Engine::Vector3 _springForce{0, -0.0001f, 0}; // in the world

    Lib::Engine::Quaternion _localRotation{1, 0, 0, 0}; // at rest
    float _springLength = 0;
    Lib::Engine::Vector3 _currTipPos{0};
    Lib::Engine::Vector3 _prevTipPos{0};
    float _previousDeltaTime = 0;
};

// One chain.
class SpringManager final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<SpringManager>& type);

private:
    void OnEnabled() override { _hasTips = false; }
    void OnStarted() override;
    void OnLateUpdate() override;

    float _dynamicRatio = 0.3f; // from 0, the animation alone, to 1
    float _stiffnessForceBase = 0.01f;
    Lib::Engine::Curve _stiffnessCurve{{{.Value = 1}}}; // along the chain
    float _dragForceBase = 0.07f;
    Lib::Engine::Curve _dragCurve{{{.Value = 1}}};
    std::vector<Lib::Engine::Ref<SpringBone>> _springBones; // the root first
    std::vector<Lib::Engine::Ref<SpringCollider>> _colliders;

    Lib::Engine::Ref<Lib::Engine::Animator> _animator;
    bool _hasTips = false;
};

}
