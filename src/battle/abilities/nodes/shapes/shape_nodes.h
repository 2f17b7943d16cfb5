/*
 * Joins the shape base with the parts that make each kind of area or projectile. The template
 * argument and the shape part must match: the part writes the component in Init, and GetShape of
 * the base reads the same type back for ScalerData. None of these nodes overrides OnEnable, so the
 * bindings are those of the base.
 */
#pragma once

#include "battle/abilities/nodes/shapes/projectile_part.h"
#include "battle/abilities/nodes/shapes/shape_node.h"
#include "battle/abilities/nodes/shapes/shape_parts.h"

// The shapes of effects; circles stand beside the other nodes.
namespace Mechanic::Battle::Impl::Shared::Graph
{

// It flies only where a motion moves it.
class ProjectileNode final : public AShapeNode<Component::ShapeData::ProjectileComponent>
{
public:
    ShapeCommonPart ShapeCommon;
    ProjectilePart Projectile;

    static void Describe(Lib::Engine::TypeBuilder<ProjectileNode>& type)
    {
        // DescribeShape lists Transform before these two, and ProjectilePart depends on it: its
        // Init reads the position.
        DescribeShape(type, FIELD(ShapeCommon), FIELD(Projectile));
    }
};

class RectShapeNode final : public AShapeNode<Component::ShapeData::RectShapeData>
{
public:
    ShapeCommonPart ShapeCommon;
    RectShapePart Shape;

    static void Describe(Lib::Engine::TypeBuilder<RectShapeNode>& type)
    {
        DescribeShape(type, FIELD(ShapeCommon), FIELD(Shape));
    }
};

// With the defaults of its part it is a quarter of a disc: 90 degrees, from radius 0 to 2.
class RingSegmentShapeNode final : public AShapeNode<Component::ShapeData::RingSegmentShapeData>
{
public:
    ShapeCommonPart ShapeCommon;
    RingSegmentShapePart Shape;

    static void Describe(Lib::Engine::TypeBuilder<RingSegmentShapeNode>& type)
    {
        DescribeShape(type, FIELD(ShapeCommon), FIELD(Shape));
    }
};

// A ring that stops projectiles, and may hit like other shapes.
class ForceFieldNode final : public AShapeNode<Component::ShapeData::RingSegmentShapeData>
{
public:
    // The member has the same name as its type, so the type is written with its namespace in
    // front.
    Graph::ShapeCommonPart ShapeCommonPart;
    ForceFieldShapePart Shape;

    static void Describe(Lib::Engine::TypeBuilder<ForceFieldNode>& type)
    {
        DescribeShape(type, FIELD(ShapeCommonPart), FIELD(Shape));
    }
};

}
