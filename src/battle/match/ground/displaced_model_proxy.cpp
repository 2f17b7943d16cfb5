/*
 * Keeps the model's local position and angles from its creation and writes them back on a reset,
 * however often it was displaced in between.
 */
#include "battle/match/ground/displaced_model_proxy.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Lib::Engine;

void DisplacedModelProxy::OnCreated()
{
    // Until this has run, a reset would move the model to zeros.
    _initialPosition = _model->LocalPosition();
    _initialAngles = _model->LocalEuler();
}

void DisplacedModelProxy::Displace(Vector3 localPosition, Vector3 localAngles)
{
    _model->SetLocalPosition(localPosition);
    _model->SetLocalEuler(localAngles);
}

void DisplacedModelProxy::Describe(TypeBuilder<DisplacedModelProxy>& type)
{
    type.Define<SceneBehaviour>({FIELD(_model)});
}

}
