#pragma once

#include "engine/physics2d/placed_shape.h"
#include "engine/physics2d/shape2d.h"
#include "engine/scene/scene_node.h"

#include <cstdint>
#include <string>

namespace Lib::Engine
{

class CollisionScene2D;

// A shape that queries can find. Made and destroyed by its scene; its address is stable in between. Every change
// counts for the very next query. A pose or shape with a number that isn't finite is refused: the old one stays,
// and an error is logged.
class Collider2D
{
public:
    Collider2D(const Collider2D&) = delete;
    Collider2D& operator=(const Collider2D&) = delete;

    // only grows; decides the order of equal results
    std::uint64_t CreationNumber() const { return _creationNumber; }

    // the one it stands for, if any
    Ref<SceneNode> Node() const { return _node; }

    const Shape2D& Shape() const { return _shape; }
    void SetShape(const Shape2D& shape);

    const Pose2D& Pose() const { return _pose; }
    void SetPose(const Pose2D& pose);
    void SetPosition(Vector2 position);

    int Layer() const { return _layer; }
    void SetLayer(int layer);

    // no query finds a trigger
    void SetTrigger(bool isTrigger);

    bool IsActive() const { return _isActive; }
    void SetActive(bool isActive);

private:
    friend class CollisionScene2D;
    friend class CollisionGrid;

    Collider2D(CollisionScene2D& scene, std::string name, std::uint64_t creationNumber, SceneNode* node);

    CollisionScene2D& _scene;
    std::string _name; // for logs
    std::uint64_t _creationNumber;
    Ref<SceneNode> _node;
    Shape2D _shape;
    Pose2D _pose;
    PlacedShape _placed;
    int _layer = 0;
    bool _isInGrid = false;
    std::uint64_t _lastSearch = 0;
    std::size_t _index = 0;
    bool _isTrigger = false;
    bool _isActive = true;
    bool _hasPose = false;
};

}
