/*
 * Turns the solids of a text model into triangle meshes that aim at a budget. The constructor
 * contours each solid once, drops what the ground or other solids of the same node hide, and keeps
 * a lightly simplified surface. Detail may then be called for several budgets: it searches one
 * error for the whole model, simplifies the kept surfaces by it and shades the solids of a node
 * into its mesh. _solids and _surfaces match by index, and faults go to the receiver.
 */
#include "tools/art/model/meshing.h"

#include "tools/art/model/shading.h"

#include <fmt/format.h>
#include <glm/matrix.hpp>
#include <meshoptimizer.h>

#include <algorithm>
#include <map>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

// as shares of the model's size
constexpr float finestCell = 0.004f;
// Both ends of the search in ErrorFor. The kept surfaces have already been simplified by the lower
// one.
constexpr float leastError = 0.0002f;
constexpr float mostError = 0.05f;

// In the model's own units, not a share of its size.
constexpr float hiddenDepth = 0.03f;

bool IsHiddenBy(const Solid& other, const Solid& solid, Vector3 point)
{
    if (other.Own.Bounds.Distance(point) > 0)
        return false;

    // a coat is thinner than the depth that hides, but covers what it lies on all the same
    const bool isOwnCoat = other.Own.Under == solid.PartIndex;
    const float distance = isOwnCoat ? other.Own.ShapesDistance(point) : other.Distance(point);
    // Both must follow the same bone, since a solid on another one can move away and lay the point
    // bare.
    return distance < -hiddenDepth && other.NearestBone(point) == solid.NearestBone(point);
}

// Hard solids stay whole: a ragged hole would cost more triangles than the flat face had.
void DropHidden(Surface& surface, const Solid& solid, std::vector<const Solid*> others, bool isGrounded)
{
    // For a hard solid this empties the list, so that only the ground can still hide parts of it.
    std::erase_if(others, [&](auto* other) {
        return solid.Own.IsHard || other == &solid || other->Room().Shared(solid.Room()).IsEmpty();
    });
    std::vector<bool> isHidden;
    for (auto point : surface.Points)
        isHidden.push_back((isGrounded && point.y < -0.02f) ||
                           std::ranges::any_of(others, [&](auto* other) { return IsHiddenBy(*other, solid, point); }));

    std::vector<std::uint32_t> seen;
    // Steps by the six indices that the contour writes for each quad, so this has to run before
    // simplification. A quad with even one visible corner stays.
    for (auto quad = surface.Triangles.begin(); quad != surface.Triangles.end(); quad += 6)
        if (!std::all_of(quad, quad + 6, [&](auto point) { return isHidden[point]; }))
            seen.insert(seen.end(), quad, quad + 6);
    surface.Triangles = std::move(seen);
}

void DropLostPoints(Surface& surface)
{
    auto& [points, triangles] = surface;
    // Packs the points that are still used, renumbers the triangles to match and returns how many
    // points are left.
    points.resize(meshopt_optimizeVertexFetch(points.data(), triangles.data(), triangles.size(), points.data(),
                                              points.size(), sizeof(Vector3)));
}

// What stands on the ground is seen and lit from above only. It is done last, as a hole hinders simplification.
void DropUndersides(Surface& surface)
{
    constexpr float steepest = -0.85f; // so flat a face hides from all that looks down by more than 32 degrees
    std::vector<std::uint32_t> seen;
    for (auto corner = surface.Triangles.begin(); corner != surface.Triangles.end(); corner += 3)
    {
        const auto a = surface.Points[corner[0]], b = surface.Points[corner[1]], c = surface.Points[corner[2]];
        const auto across = glm::cross(b - a, c - a);
        // Compares without dividing by the length, so a triangle without area needs no special
        // case; it is dropped. A face straight down has -1 and goes, one with -0.8 stays.
        if (across.y > steepest * glm::length(across))
            seen.insert(seen.end(), corner, corner + 3);
    }
    surface.Triangles = std::move(seen);
    DropLostPoints(surface);
}

Surface Simplified(const Surface& surface, const Solid& solid, float error)
{
    // There is no first point to take the address of in an empty surface.
    if (surface.Triangles.empty())
        return {};

    // a coat must not sink into what it lies on, and a small solid not shrink to nothing
    const float* points = &surface.Points[0].x;
    const float extent = meshopt_simplifyScale(points, surface.Points.size(), sizeof(Vector3));
    error = solid.Under ? std::min(error, solid.Own.Thickness * 0.6f) : error;
    // meshoptimizer takes the error relative to the extent of the points. An error of 0.02 on a
    // solid of extent 0.2 would be 0.1 and is cut to 0.08, or to 0.045 if hard.
    const float share = std::min(error / extent, solid.Own.IsHard ? 0.045f : 0.08f);

    Surface simple = surface;
    auto& triangles = simple.Triangles;
    // The target is 0 triangles, so the error alone decides where simplification stops.
    triangles.resize(meshopt_simplify(triangles.data(), surface.Triangles.data(), triangles.size(), points,
                                      surface.Points.size(), sizeof(Vector3), 0, share, 0, nullptr));
    DropLostPoints(simple);
    return simple;
}

// Changes the order of the triangles for better reuse of transformed vertices; the vertices stay
// where they are.
void OrderForDrawing(MeshData& mesh)
{
    auto* triangles = reinterpret_cast<unsigned*>(mesh.Triangles.data());
    meshopt_optimizeVertexCache(triangles, triangles, mesh.Triangles.size(), mesh.Vertices.size());
}

void Bind(MeshData& data, const ModelMesh& mesh, const Model& model)
{
    if (mesh.Bones.empty())
        data.Weights.clear();
    // Read from the right: from the mesh's node to the root, then into the space of the bone, both
    // at rest.
    for (int bone : mesh.Bones)
        data.BindPoses.push_back(glm::inverse(model.ToRoot(bone)) * model.ToRoot(mesh.Node));
}

}

Meshing::Meshing(const ModelText& text, bool withBareParts, const FaultReceiver& faults)
    : _text(text),
      _faults(faults),
      _solids(Solid::OfParts(text.Parts))
{
    // Has to come before the surfaces are made, as these are matched to the solids by index.
    std::erase_if(_solids, [&](auto& solid) { return solid.Room().IsEmpty() || (solid.Own.IsBare && !withBareParts); });
    Box whole;
    for (auto& solid : _solids)
        whole.Add(solid.Ramp);
    // The diagonal of the box. Cell size and errors are shares of it, so models of different sizes
    // are treated alike.
    _size = glm::length(whole.Size());

    std::vector<int> triangles(text.Parts.size());
    for (auto& solid : _solids)
    {
        auto surface = Contour(solid, _size * finestCell);
        DropHidden(surface, solid, SolidsOf(solid.Own.Node), text.IsGrounded);
        _surfaces.push_back(Simplified(surface, solid, _size * leastError));
        // Counted before simplification, so 0 means that nothing was contoured or that all of it
        // is hidden.
        triangles[solid.PartIndex] += surface.TriangleCount();
    }
    for (std::size_t i = 0; i < triangles.size(); ++i)
        if (auto& part = text.Parts[i]; triangles[i] == 0 && withBareParts)
            _faults(part.Place.Fault(part.IsCoat() ? "a coat with a surface" : "a part with a surface",
                                     "none that can be seen"));
}

std::vector<MeshData> Meshing::Detail(int budget) const
{
    const float error = ErrorFor(budget);
    std::vector<Surface> surfaces;
    for (std::size_t i = 0; i < _solids.size(); ++i)
        surfaces.push_back(Simplified(_surfaces[i], _solids[i], error));
    // Counts before the undersides go, as ErrorFor does, so that the report matches the search.
    ReportCosts(budget, surfaces);
    if (_text.IsGrounded)
        std::ranges::for_each(surfaces, DropUndersides);

    std::vector<MeshData> meshes;
    for (auto& mesh : _text.Frame.Meshes)
    {
        auto& data = meshes.emplace_back();
        const Surroundings around{SolidsOf(mesh.Node), _text.IsGrounded, _size};
        // The pointers lead into _solids, so subtracting its start gives the index of the matching
        // surface.
        for (auto* solid : around.Solids)
            AddShaded(data, surfaces[solid - _solids.data()], *solid, around, error);
        OrderForDrawing(data);
        Bind(data, mesh, _text.Frame);
    }
    return meshes;
}

// Halves the range eight times on a logarithmic scale. The ends differ by a factor of 250, and
// afterwards by about 2 percent. The first try is 0.0032 of the size. If no tried error meets the
// budget, the upper end is returned untested, and ReportCosts has to judge the result.
float Meshing::ErrorFor(int budget) const
{
    float tooFine = _size * leastError, enough = _size * mostError;
    for (int step = 0; step < 8; ++step)
    {
        const float error = std::sqrt(tooFine * enough);
        int triangles = 0;
        // Stops adding once the budget is exceeded, as the exact number no longer matters.
        for (std::size_t i = 0; i < _solids.size() && triangles <= budget; ++i)
            triangles += Simplified(_surfaces[i], _solids[i], error).TriangleCount();
        (triangles > budget ? tooFine : enough) = error;
    }
    return enough;
}

void Meshing::ReportCosts(int budget, const std::vector<Surface>& surfaces) const
{
    std::vector<std::pair<int, const Part*>> costs;
    // One entry for each part in the text's order, so that PartIndex finds it; this holds only
    // until the sort below.
    for (auto& part : _text.Parts)
        costs.emplace_back(0, &part);
    int all = 0;
    for (std::size_t i = 0; i < _solids.size(); ++i)
    {
        costs[_solids[i].PartIndex].first += surfaces[i].TriangleCount();
        all += surfaces[i].TriangleCount();
    }
    if (!ModelText::Detail{"", budget}.IsMissedBy(all))
        return;

    std::ranges::sort(costs, std::greater(), [](auto& cost) { return cost.first; });
    costs.resize(std::min<std::size_t>(costs.size(), 3));
    auto found = fmt::format("{}; the dearest parts:", all);
    for (auto [triangles, part] : costs)
        found += fmt::format(" {} at {}:{},", triangles, part->Place.File, part->Place.Line);
    // Takes off the comma after the last part.
    found.pop_back();
    _faults(_text.BudgetPlace.Fault(fmt::format("at most {} triangles", budget), found));
}

// The pointers stay valid because _solids is not changed after the constructor has removed the
// unwanted ones.
std::vector<const Solid*> Meshing::SolidsOf(int node) const
{
    std::vector<const Solid*> solids;
    for (auto& solid : _solids)
        if (solid.Own.Node == node)
            solids.push_back(&solid);
    return solids;
}

}
