#pragma once

#include "engine_support/pooling/poolable_object.h"

namespace Mechanic::Battle::Impl::Shared
{

// On a loot's model: lets a marker say how it lies, until it comes from its pool again.
class DisplacedModelProxy final : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::IStateReset
{
public:
    // both instead of the model's own
    void Displace(Lib::Engine::Vector3 localPosition, Lib::Engine::Vector3 localAngles);
    void ResetState() override { Displace(_initialPosition, _initialAngles); }

    static void Describe(Lib::Engine::TypeBuilder<DisplacedModelProxy>& type);

private:
    void OnCreated() override;

    Lib::Engine::Ref<Lib::Engine::Transform> _model;
    Lib::Engine::Vector3 _initialPosition{0, 0, 0};
    Lib::Engine::Vector3 _initialAngles{0, 0, 0};
};

}
