/*
 * Gives the tutorial's scene behaviours their run-time part: a marker that is scaled, shown and
 * hidden on demand, and an effect that gives up its own node after a set time. The abstract banner
 * and text only register their types.
 */
#include "server/tutorial/tutorial_views.h"

#include "core/math/vector_extension.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"
#include "engine_support/pooling/object_pool.h"

namespace Mechanic::Battle::Tutorial
{

using namespace Lib::Engine;

void ATutorialBanner::Describe(TypeBuilder<ATutorialBanner>& type) { type.Define<SceneBehaviour>({}); }

void ATutorialText::Describe(TypeBuilder<ATutorialText>& type) { type.Define<SceneBehaviour>({}); }

Vector2 PointMarker::MapPosition() const { return Mathematics::VectorExtension::To2D(GetTransform().Position()); }

void PointMarker::Activate(float radius)
{
    if (!_view)
        return;
    // The view has radius 1, so the scale is the radius itself: 3 gives a circle of radius 3.
    _view->GetTransform().SetLocalScale(Vector3(radius));
    _view->SetActive(true);
}

void PointMarker::Deactivate()
{
    if (_view)
        _view->SetActive(false);
}

void PointMarker::Describe(TypeBuilder<PointMarker>& type) { type.Define<SceneBehaviour>({FIELD(_view)}); }

// Each enabling restarts the count, so a node that comes back from the pool gets its full time
// again.
void SpawnVfx::OnEnabled() { _enableTime = Clock::Now(); }

void SpawnVfx::OnUpdate()
{
    if (Clock::Now() - _enableTime > DestroyTime)
        Pooling::ObjectPool::ReturnOrDestroy(Node());
}

void SpawnVfx::Describe(TypeBuilder<SpawnVfx>& type) { type.Define<SceneBehaviour>({FIELD(DestroyTime)}); }

}
