#pragma once

#include "tools/art/model/model.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <vector>

namespace Lib::Art
{

// Empty at first.
struct Box
{
    Vector3 Low{1e9f};
    Vector3 High{-1e9f};

    void Add(Vector3 point) { Low = glm::min(Low, point), High = glm::max(High, point); }
    void Add(const Box& box) { Low = glm::min(Low, box.Low), High = glm::max(High, box.High); }

    Vector3 Size() const { return High - Low; }
    bool IsEmpty() const { return Low.x > High.x || Low.y > High.y || Low.z > High.z; }
    Box Grown(float by) const { return {Low - by, High + by}; }
    Box Shared(const Box& other) const { return {glm::max(Low, other.Low), glm::min(High, other.High)}; }

    // 0 inside
    float Distance(Vector3 point) const { return glm::length(glm::max(glm::max(Low - point, point - High), 0.0f)); }
};

enum class Form
{
    Ball,
    Box,
    Rock,
    Limb,
    Ring,
    Lathe,
    Plate
};

// What a shape does to those above it in its part.
enum class ShapeRole
{
    Add,
    Cut,
    Keep
};

// One solid, known by its distance: below 0 inside, and never much more than the true one.
struct Shape
{
    Form Kind = Form::Ball;
    ShapeRole Role = ShapeRole::Add;

    Vector3 Size{0};              // radii or half sizes; a ring's radius and thickness; a plate's half depth is z
    std::vector<Vector4> Joints;  // of a limb: places and radii
    std::vector<Vector2> Outline; // of a lathe or plate
    std::vector<Vector4> Facets;  // of a rock: normals and distances

    float Round = 0;
    float Taper = 0;
    float Flutes = 0;
    float FluteDepth = 0;
    float Squash = 1; // the least factor along any axis

    std::string BoneName;
    int Bone = 0; // among the model's bones

    Matrix4 ToShape{1};
    Box Bounds;

    void Place(const Matrix4& toModel);
    float Distance(Vector3 point) const;
};

// One of `count` points spread evenly over a sphere of radius 1, from its top down to a height.
Vector3 OnSphere(int index, int count, float lowest = -1);

}
