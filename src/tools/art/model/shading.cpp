#include "tools/art/model/shading.h"

#include "engine/base/numbers.h"

#include <algorithm>
#include <map>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr Vector3 shadeInCracks(0.5f, 0.42f, 0.56f);
constexpr Vector3 anyWay(0, 1e-12f, 0); // keeps what has no length from dividing by 0

// Faces that meet at a sharper angle than these cosines keep normals of their own.
constexpr float hardCrease = 0.85f;
constexpr float softCrease = 0.2f;

float Saturated(float value) { return std::clamp(value, 0.0f, 1.0f); }

// 1 under the open sky, 0 in a crack
float Openness(Vector3 point, Vector3 normal, const Surroundings& around)
{
    static const auto ways = [] {
        std::array<Vector3, 40> all;
        for (int i = 0; i < std::ssize(all); ++i)
            all[i] = OnSphere(i, int(all.size()));
        return all;
    }();
    const float reach = std::clamp(around.Size * 0.11f, 0.16f, 0.7f);
    std::vector<const Solid*> near;
    for (auto* solid : around.Solids)
        if (!solid->Under && solid->Own.Bounds.Distance(point) < reach * 1.6f)
            near.push_back(solid);

    float open = 0, all = 0;
    for (auto way : ways)
    {
        const float weight = glm::dot(way, normal);
        if (weight < 0.15f)
            continue;
        float clear = 1;
        for (float length : {0.15f * reach, 0.4f * reach, reach})
        {
            const Vector3 probe = point + normal * (reach * 0.05f) + way * length;
            float distance = std::min(length * weight / 2, around.IsGrounded ? probe.y : reach);
            for (auto* solid : near)
                if (solid->Own.Bounds.Distance(probe) < std::max(distance, 1e-6f))
                    distance = std::min(distance, solid->Distance(probe));
            clear = std::min(clear, Saturated(0.5f + distance / (length * weight)));
        }
        open += clear * weight;
        all += weight;
    }
    return open / all;
}

// Foliage is lit as one mass.
Vector3 Softened(Vector3 point, Vector3 normal, const Solid& solid)
{
    const Vector3 heart = glm::mix(solid.Ramp.Low, solid.Ramp.High, Vector3(0.5f, 0.1f, 0.5f)) - Vector3(0, 0.3f, 0);
    return glm::normalize(glm::mix(normal, glm::normalize(point - heart + anyWay), solid.Own.Soft) + anyWay);
}

Vector3 PaintAt(Vector3 point, Vector3 normal, const Solid& solid, float openness)
{
    auto heightIn = [&](const Box& box) { return Saturated((point.y - box.Low.y) / std::max(box.Size().y, 1e-6f)); };
    auto& part = solid.Own;
    const float height = part.IsLoose ? (heightIn(solid.Ramp) + heightIn(part.Bounds)) / 2 : heightIn(solid.Ramp);
    const float upness = Saturated(height * 0.85f + normal.y * 0.25f + 0.1f);
    const float light = std::max(glm::mix(openness, 1.0f, part.Soft * 0.6f), part.Color.Glow);
    return glm::mix(part.Color.Bottom, part.Color.Top, upness) * solid.Tint *
           glm::mix(shadeInCracks, Vector3(1), light);
}

// The two nearest bones share a point where their shapes meet.
BoneWeights WeightsAt(Vector3 point, const Solid& solid)
{
    std::map<int, float> pulls;
    for (auto& shape : solid.Body().Shapes)
        if (shape.Role == ShapeRole::Add)
            pulls[shape.Bone] += std::exp(-Saturated(shape.Distance(point)) / 0.025f);
    std::vector<std::pair<int, float>> best(pulls.begin(), pulls.end());
    std::ranges::sort(best, std::greater(), &std::pair<int, float>::second);

    BoneWeights weights{.Bones = {std::uint8_t(best[0].first)}};
    const float second = best.size() > 1 ? best[1].second / (best[0].second + best[1].second) : 0;
    if (second > 0.01f)
    {
        weights.Bones[1] = std::uint8_t(best[1].first);
        weights.Weights = {1 - second, second, 0, 0};
    }
    return weights;
}

void AddVertex(MeshData& mesh, Vector3 point, Vector3 normal, Vector3 welded, const Solid& solid,
               const Surroundings& around)
{
    const float openness = Openness(point, normal, around);
    normal = Softened(point, normal, solid);
    const Vector3 half = PaintAt(point, normal, solid, openness) / 2.0f;
    auto& paint = solid.Own.Color;

    mesh.Vertices.push_back(point);
    mesh.Normals.push_back(normal);
    mesh.WeldedNormals.push_back(welded);
    mesh.Colors.push_back(Color32::From({half.r, half.g, half.b, paint.Glow}));
    mesh.SecondColors.push_back(
        Color32::From({float(paint.Dye == 1), float(paint.Dye == 2), float(paint.Dye == 3), paint.Metal}));
    mesh.Weights.push_back(WeightsAt(point, solid));
}

class Facets
{
public:
    explicit Facets(const Surface& surface) : _atPoint(surface.Points.size())
    {
        for (std::size_t i = 0; i < surface.Triangles.size(); i += 3)
        {
            auto corner = [&](std::size_t k) { return surface.Points[surface.Triangles[i + k % 3]]; };
            const Vector3 area = glm::cross(corner(1) - corner(0), corner(2) - corner(0)) + anyWay;
            _normals.push_back(glm::normalize(area));
            for (std::size_t k = 0; k < 3; ++k)
            {
                const float cosine = glm::dot(glm::normalize(corner(k + 1) - corner(k) + anyWay),
                                              glm::normalize(corner(k + 2) - corner(k) + anyWay));
                _atPoint[surface.Triangles[i + k]].push_back(
                    {_normals.back(), glm::length(area), std::acos(std::clamp(cosine, -1.0f, 1.0f))});
            }
        }
    }

    Vector3 Normal(std::size_t triangle, std::uint32_t point, float crease) const
    {
        Vector3 sum(0);
        for (auto& facet : _atPoint[point])
            if (glm::dot(facet.Normal, _normals[triangle]) > crease)
                sum += facet.Normal * facet.Area;
        return glm::normalize(sum + anyWay);
    }

    Vector3 Welded(std::uint32_t point) const
    {
        Vector3 sum(0);
        for (auto& facet : _atPoint[point])
            sum += facet.Normal * facet.Angle;
        return glm::normalize(sum + anyWay);
    }

private:
    struct Facet
    {
        Vector3 Normal;
        float Area;
        float Angle; // at the point
    };

    std::vector<Vector3> _normals;
    std::vector<std::vector<Facet>> _atPoint;
};

}

void AddShaded(MeshData& mesh, const Surface& surface, const Solid& solid, const Surroundings& around, float error)
{
    const Facets facets(surface);
    auto& body = solid.Body();
    std::map<std::array<int, 4>, std::int32_t> made; // by point and rough normal
    for (std::size_t i = 0; i < surface.Triangles.size(); ++i)
    {
        // a coat on a round part is lit like that, rim and all
        const auto index = surface.Triangles[i];
        const Vector3 point = surface.Points[index];
        const Vector3 normal = body.IsHard ? facets.Normal(i / 3, index, solid.Own.IsHard ? hardCrease : softCrease)
                                           : GradientOf([&](Vector3 at) { return body.ShapesDistance(at); }, point,
                                                        std::max(error, 0.004f));

        auto rough = [&](int axis) { return TruncTo<int>(normal[axis] * 20); };
        const auto [vertex, isNew] = made.try_emplace({int(index), rough(0), rough(1), rough(2)}, mesh.Vertices.size());
        if (isNew)
            AddVertex(mesh, point, normal, body.IsHard ? facets.Welded(index) : normal, solid, around);
        mesh.Triangles.push_back(vertex->second);
    }
}

}
