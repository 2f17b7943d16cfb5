/*
 * Keeps a collider of the main collision scene in step with a scene node. Switching the component
 * on makes the collider if there is none yet and puts the component in the scene's list of changed
 * nodes; FollowNow then copies pose, layer and active state. The setters store their values even
 * while no collider exists, because MakeCollider reads them later. HashSceneColliders condenses
 * the shapes and transforms on chosen layers into one number.
 */
#include "engine/physics2d/scene_collider2d.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_search.h"

#include <bit>
#include <numbers>

namespace Lib::Engine
{

namespace
{

// The stored hashes of path graphs were made with these numbers and this order.
class ColliderHash
{
public:
    // Unsigned arithmetic wraps on overflow, which is wanted here. Each step multiplies what came
    // before, so the order of the values counts.
    void Add(std::uint32_t value) { _value = (_value + 239017u) * 1000000007u + value; }

    // 0 and -0 are equal
    void Add(float value) { Add(value == 0 ? 0u : std::bit_cast<std::uint32_t>(value)); }

    void Add(Vector2 value)
    {
        Add(value.x);
        Add(value.y);
    }

    std::uint32_t Value() const { return _value; }

private:
    std::uint32_t _value = 0;
};

// Hashes only the measure that the form uses: a radius left over from an earlier circle doesn't
// change the hash of a box.
std::uint32_t HashOf(const SceneCollider2D& collider)
{
    ColliderHash hash;
    if (collider.Form() == ColliderForm::Box)
        hash.Add(collider.Size());
    else
        hash.Add(collider.Radius());
    hash.Add(collider.Offset());
    return hash.Value();
}

}

void Describe(EnumBuilder<ColliderForm>& values) { values.Define({VALUE(Box), VALUE(Circle)}); }

void SceneCollider2D::Describe(TypeBuilder<SceneCollider2D>& type)
{
    type.Define<Component>({
        FIELD(_form),
        FIELD(_size),
        FIELD(_radius),
        FIELD(_offset),
        FIELD(_isTrigger),
    });
}

SceneCollider2D::~SceneCollider2D()
{
    if (_collider)
        CollisionScene2D::Main().Destroy(*_collider);
}

void SceneCollider2D::SetBox(Vector2 size, Vector2 offset)
{
    _form = ColliderForm::Box;
    _size = size;
    _offset = offset;
    UpdateShape();
}

void SceneCollider2D::SetCircle(float radius, Vector2 offset)
{
    _form = ColliderForm::Circle;
    _radius = radius;
    _offset = offset;
    UpdateShape();
}

// Without a collider nothing is lost: the fields keep the shape, and MakeCollider calls this
// again.
void SceneCollider2D::UpdateShape()
{
    if (_collider)
        _collider->SetShape(_form == ColliderForm::Box ? Shape2D::Box(_size, _offset)
                                                       : Shape2D::Circle(_radius, _offset));
}

void SceneCollider2D::SetTrigger(bool isTrigger)
{
    _isTrigger = isTrigger;
    if (_collider)
        _collider->SetTrigger(isTrigger);
}

void SceneCollider2D::SetPosition(Vector2 position)
{
    // Only x and y move; the node keeps its z.
    GetTransform().SetPosition({position, GetTransform().Position().z});
    if (_collider)
        FollowNow();
}

void SceneCollider2D::OnSwitched(bool isOn)
{
    if (!isOn)
    {
        if (_collider)
            _collider->SetActive(false);
        return;
    }

    // the first one of a scene that is being opened makes them all
    auto* scene = Node().Root().Scene();
    // Making them all here, rather than each at its own switch, is what gives them creation
    // numbers in the order of the search.
    if (!_collider && scene && !scene->IsAnnounced())
    {
        std::vector<SceneCollider2D*> colliders;
        FindAll(*scene, colliders, true);
        for (auto* collider : colliders)
            if (!collider->_collider)
                collider->MakeCollider();
    }
    // Still none when the node is in no scene, or in one that is already announced.
    if (!_collider)
        MakeCollider();
    OnNodeChanged();
}

void SceneCollider2D::MakeCollider()
{
    _collider = &CollisionScene2D::Main().Create({}, {}, Node().Layer(), Node().Name(), &Node());
    // The loop in OnSwitched also makes colliders for components that are off, so a new one must
    // not start active.
    _collider->SetActive(false);
    _collider->SetTrigger(_isTrigger);
    UpdateShape();
    FollowNode();
}

void SceneCollider2D::OnNodeChanged()
{
    // The exchange sets the flag and returns its old value, so three moves in a row give one
    // entry. Without a collider the flag stays untouched.
    if (!_collider || std::exchange(_isChanged, true))
        return;

    CollisionScene2D::Main()._changedNodes.emplace_back(this);
}

void SceneCollider2D::FollowNow()
{
    // From here on, a further change can put the component in the list again.
    _isChanged = false;
    auto& transform = GetTransform();
    Vector3 scale = transform.Scale();
    float angle = transform.Euler().z * std::numbers::pi_v<float> / 180;
    // The node's angle runs against that of Pose2D, hence the minus: 90 degrees become -π/2, and
    // local +y points to (-1, 0).
    _collider->SetPose({.Position = transform.Position(), .Rotation = -angle, .Scale = scale});
    _collider->SetLayer(Node().Layer());
    _collider->SetActive(IsOn() && !IsAwaitingEnd());
}

std::int32_t HashSceneColliders(std::int32_t mask)
{
    std::vector<SceneCollider2D*> colliders;
    FindAll(colliders);

    ColliderHash hash;
    for (auto* collider : colliders)
    {
        // Bit n of the mask stands for layer n: mask 5 takes layers 0 and 2.
        if ((mask >> collider->Node().Layer() & 1) == 0)
            continue;

        hash.Add(HashOf(*collider));
        // The matrix holds position, rotation and scale together. It is indexed by column first
        // but hashed row by row, an order that stored hashes depend on.
        Matrix4 toLocal = collider->GetTransform().ToLocal();
        for (int row = 0; row < 4; row++)
            for (int column = 0; column < 4; column++)
                hash.Add(toLocal[column][row]);
    }
    return std::int32_t(hash.Value());
}

}
