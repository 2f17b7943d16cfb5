/*
 * Turns the 3D colliders of a level node into flat ones on a new twin node. Create2DTwin
 * straightens the source, copies its placement in flat form and then adds one 2D collider for each
 * 3D one it finds. Validate looks for the same unsupported forms beforehand, but logs them where
 * the conversion throws.
 */
#include "battle/abilities/contacts/zarvik_collider.h"

#include "core/math/vector_extension.h"
#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

#include <cmath>

namespace Mechanic::Battle::Impl::Shared
{

using namespace Lib::Engine;
using namespace Mathematics;

namespace
{

// Files may hold a number that names no form.
bool IsSupported(const SceneCollider3D& collider) { return collider.Form <= ColliderForm3D::Capsule; }

void AddColliderAs2D(SceneNode& node, const SceneCollider3D& collider)
{
    // Checked before the component is added, so that a refused collider leaves no half-set one on
    // the node.
    if (!IsSupported(collider))
        throw ArgumentError(Format("Unsupported collider type: {0}.", int(collider.Form)));

    auto flat = node.AddComponent<SceneCollider2D>();
    flat->SetTrigger(collider.IsTrigger);
    auto offset = VectorExtension::To2D(collider.Centre);
    // A box keeps its two flat sides; every other supported form becomes a circle with the radius
    // of its footprint.
    if (collider.Form == ColliderForm3D::Box)
        flat->SetBox(VectorExtension::To2D(collider.Size), offset);
    else
        flat->SetCircle(Footprint(collider).Shape.Radius(), offset);
}

}

bool ZarvikCollider::HasValidRotation() const
{
    // The angle about Y is free. The other two must each be nearer to zero than EPS, on either
    // side.
    Vector3 angles = GetTransform().Euler();
    return std::abs(angles.x) < QuaternionExtension::EPS && std::abs(angles.z) < QuaternionExtension::EPS;
}

void ZarvikCollider::FixRotation()
{
    if (HasValidRotation())
        return;

    Vector3 angles = GetTransform().Euler();
    // The text says that the collider is turned about an axis other than Y and is being fixed. It
    // shows the angles from before the change.
    EngineLog::Warning(&Node(), "Коллайдер повернут по какой-то оси кроме Y ({0})! Чиню.",
                       Format("({0:F2}, {1:F2}, {2:F2})", angles.x, angles.y, angles.z));
    // Keeps the turn about Y: (10, 45, 0) becomes (0, 45, 0).
    GetTransform().SetEuler({0, angles.y, 0});
}

SceneNode& ZarvikCollider::Create2DTwin(SceneNode& containerObject, std::vector<SceneCollider3D*>& sourceColliders)
{
    // Changes the source node itself, and must come before its rotation is read for the twin.
    FixRotation();

    SceneNode& twin = MakeNode(Node().Name() + " twin", &containerObject);
    // it is made anew from its source, not edited
    twin.SetHidden(true);
    twin.SetLayer(Node().Layer());

    auto& source = GetTransform();
    auto& transform = twin.GetTransform();
    transform.SetPosition({VectorExtension::To2D(source.Position()), 0});
    transform.SetRotation(QuaternionExtension::To2D(source.Rotation()));
    transform.SetLocalScale(VectorExtension::To2DWithY(source.Scale()));

    // Whatever the caller had in the list is dropped.
    sourceColliders.clear();
    Node().FindComponents(sourceColliders);
    // An unsupported form throws out of this loop, when the twin already exists below the
    // container.
    for (auto* collider : sourceColliders)
        AddColliderAs2D(twin, *collider);
    return twin;
}

void ZarvikCollider::Validate() const
{
    std::vector<SceneCollider3D*> colliders;
    Node().FindComponents(colliders);
    // Goes on after an error, so one run reports every unsupported collider found.
    for (auto* collider : colliders)
        if (!IsSupported(*collider))
            EngineLog::Error(&Node(), "{0} collider is not supported in ZarvikCollider!", int(collider->Form));
}

void ZarvikCollider::Describe(TypeBuilder<ZarvikCollider>& type)
{
    type.Define<Component>({});
    type.OnePerNode();
}

}
