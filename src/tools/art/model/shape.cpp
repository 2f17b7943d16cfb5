#include "tools/art/model/shape.h"

#include <glm/ext/scalar_constants.hpp>
#include <glm/matrix.hpp>

#include <algorithm>

namespace Lib::Art
{

namespace
{

constexpr float farAway = 1e9f;

float ToBall(Vector3 point, Vector3 radii)
{
    const float inRadii = glm::length(point / radii), slope = glm::length(point / (radii * radii));
    return slope > 0 ? inRadii * (inRadii - 1) / slope : -radii.x;
}

float ToBox(Vector3 point, const Shape& box)
{
    const float narrow = 1 - box.Taper * std::clamp(point.y / box.Size.y * 0.5f + 0.5f, 0.0f, 1.0f);
    const Vector3 beyond = glm::abs(point) - box.Size * Vector3(narrow, 1, narrow) + box.Round;
    return glm::length(glm::max(beyond, 0.0f)) + std::min(std::max({beyond.x, beyond.y, beyond.z}), 0.0f) - box.Round;
}

float ToRock(Vector3 point, std::span<const Vector4> facets)
{
    float distance = -farAway;
    for (auto& facet : facets)
        distance = std::max(distance, glm::dot(Vector3(facet), point) - facet.w);
    return distance;
}

float ToLimb(Vector3 point, std::span<const Vector4> joints)
{
    float distance = farAway;
    for (std::size_t i = 1; i < joints.size(); ++i)
    {
        const Vector3 from = point - Vector3(joints[i - 1]), way = joints[i] - joints[i - 1];
        const float span = std::max(glm::length(way), 1e-6f), along = glm::dot(from, way) / span;
        const float aside = glm::length(from - way * (along / span));

        // on a cone the nearest point lies towards the thick end
        const float slope = std::clamp((joints[i].w - joints[i - 1].w) / span, -0.95f, 0.95f);
        const float share = std::clamp((along + aside * slope / std::sqrt(1 - slope * slope)) / span, 0.0f, 1.0f);
        distance = std::min(distance, glm::length(from - way * share) - glm::mix(joints[i - 1].w, joints[i].w, share));
    }
    return distance;
}

float ToOutline(Vector2 point, const Shape& shape)
{
    float nearest = farAway, side = 1;
    Vector2 before = shape.Outline.back();
    for (auto corner : shape.Outline)
    {
        const Vector2 edge = before - corner, from = point - corner;
        const bool isAxis = shape.Kind == Form::Lathe && corner.x == 0 && before.x == 0;
        if (!isAxis && edge != Vector2(0))
        {
            const Vector2 rest = from - edge * std::clamp(glm::dot(from, edge) / glm::dot(edge, edge), 0.0f, 1.0f);
            nearest = std::min(nearest, glm::dot(rest, rest));
        }
        if ((point.y >= corner.y) != (point.y >= before.y) && from.x < edge.x * from.y / edge.y)
            side = -side;
        before = corner;
    }
    return side * std::sqrt(nearest);
}

float ToPlate(Vector3 point, const Shape& plate)
{
    const float flat = ToOutline({point.x, point.y}, plate);
    const float ground = plate.Taper > 0 ? std::clamp(-flat / plate.Taper, 0.3f, 1.0f) : 1;
    const Vector2 beyond(flat, std::abs(point.z) - plate.Size.z * ground);
    return glm::length(glm::max(beyond, 0.0f)) + std::min(std::max(beyond.x, beyond.y), 0.0f) - plate.Round;
}

float ToForm(Vector3 point, const Shape& shape)
{
    auto fromAxis = [&] { return glm::length(Vector2(point.x, point.z)); };
    switch (shape.Kind)
    {
    case Form::Ball:
        return ToBall(point, shape.Size);
    case Form::Box:
        return ToBox(point, shape);
    case Form::Rock:
        return ToRock(point, shape.Facets);
    case Form::Limb:
        return ToLimb(point, shape.Joints);
    case Form::Ring:
        return glm::length(Vector2(fromAxis() - shape.Size.x, point.y)) - shape.Size.y;
    case Form::Lathe:
        return ToOutline({fromAxis() + 1e-6f, point.y}, shape) - shape.Round;
    case Form::Plate:
        return ToPlate(point, shape);
    }
    return farAway;
}

Box OwnBounds(const Shape& shape)
{
    Box box;
    auto add = [&](Vector3 middle, Vector3 reach) { box.Add({middle - reach, middle + reach}); };
    for (auto joint : shape.Joints)
        add(joint, Vector3(joint.w));
    for (auto corner : shape.Outline)
        if (shape.Kind == Form::Lathe)
            add({0, corner.y, 0}, Vector3(corner.x, 0, corner.x) + shape.Round);
        else
            add({corner, 0}, shape.Size + shape.Round);

    if (shape.Kind == Form::Ring)
        add(Vector3(0), Vector3(shape.Size.x, 0, shape.Size.x) + shape.Size.y);
    else if (box.IsEmpty()) // a rock's corners jut out between its facets
        add(Vector3(0), shape.Size * (shape.Kind == Form::Rock ? 1.3f : 1 + std::max(0.0f, -shape.Taper)));
    return box;
}

}

void Shape::Place(const Matrix4& toModel)
{
    ToShape = glm::inverse(toModel);
    const Box own = OwnBounds(*this);
    const auto moved = Engine::Bounds::Between(own.Low, own.High).Moved(toModel);
    Bounds = {moved.Min(), moved.Max()};
}

float Shape::Distance(Vector3 point) const
{
    point = ToShape * Vector4(point, 1);
    if (Flutes > 0)
    {
        const float turns = std::atan2(point.x, point.z) / (2 * glm::pi<float>());
        const float pinch = 1 + FluteDepth * (1 - std::abs(glm::fract(turns * Flutes) * 2 - 1));
        point *= Vector3(pinch, 1, pinch);
    }
    return ToForm(point, *this) * Squash;
}

Vector3 OnSphere(int index, int count, float lowest)
{
    constexpr float goldenAngle = 2.39996f;
    const float height = 1 - (1 - lowest) * (float(index) + 0.5f) / float(count);
    const float radius = std::sqrt(1 - height * height), angle = float(index) * goldenAngle;
    return {radius * std::cos(angle), height, radius * std::sin(angle)};
}

}
