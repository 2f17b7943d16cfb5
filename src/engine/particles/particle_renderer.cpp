/*
 * Builds one world-space mesh from the live particles of a system, as quads or as copies of a
 * model, and hands it to the renderer's pieces. IsReady has to come first, since it finds the
 * system that Model and the rest rely on. AddPieces then lets a ParticleMesher fill a buffer
 * particle by particle, puts that into the renderer's own mesh and sets its bounds. That mesh is
 * made once for the system's full capacity, when the renderer is switched on or else at the first
 * drawing.
 */
#include "engine/particles/particle_renderer.h"

#include "engine/base/rect_math.h"
#include "engine/particles/particle_placer.h"
#include "engine/particles/particle_system.h"
#include "engine/render/camera.h"
#include "engine/render/sprite.h"
#include "engine/scene/scene_node.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace Lib::Engine
{

namespace
{

// A zero vector has no direction, and dividing by its length would give NaN, so up stands in for
// it.
Vector3 Direction(const Vector3& way)
{
    const float length = glm::length(way);
    return length > 0 ? way / length : Vector3(0, 1, 0);
}

// Fills one mesh, particle by particle.
class ParticleMesher
{
public:
    ParticleMesher(const ParticleSystem& system, const Camera& camera, MeshData& data)
        : _system(system),
          _camera(camera),
          _placer(system, camera.GetTransform().Right(), camera.GetTransform().Up()),
          _cell(system.Picture ? system.Picture->OnTexture().Coordinates : Rect{0, 0, 1, 1}),
          _data(data)
    {}

    void AddQuad(const Particle& particle)
    {
        const auto [r, g, b, a] = _placer.Tint(particle);
        // The glow lowers only the alpha. Under premultiplied blending a glow of 0 covers what is
        // behind, while a glow of 1 gives an alpha of 0 and purely adds the colour.
        const auto color = Color32::From({r * a, g * a, b * a, a * (1 - _system.Glow)});
        const auto corners = _placer.Quad(particle);
        // The indices go in before the vertices, while the vertex count is still this particle's
        // first index: a third quad finds 8 vertices and adds 8, 9, 10, 10, 11, 8.
        for (int corner : {0, 1, 2, 2, 3, 0})
            _data.Triangles.push_back(static_cast<int>(_data.Vertices.size()) + corner);
        for (std::size_t i = 0; i < corners.size(); ++i)
        {
            _data.Vertices.push_back(corners[i] + ToCamera(corners[i]) * _system.Nearer);
            _data.Colors.push_back(color);
            _data.Coordinates[0].push_back(MinOf(_cell) + SizeOf(_cell) * ParticleCorners[i]);
            _data.Coordinates[1].emplace_back(particle.Share(), particle.Luck);
        }
    }

    // The alpha of a model's colours is its glow, and stays.
    void AddModel(const Particle& particle, const MeshData& model)
    {
        const auto toWorld = _placer.ToWorld(particle);
        const auto tint = _placer.Tint(particle);
        for (int index : model.Triangles)
            _data.Triangles.push_back(static_cast<int>(_data.Vertices.size()) + index);
        for (std::size_t i = 0; i < model.Vertices.size(); ++i)
        {
            const auto paint = model.Colors.empty() ? Color32::White() : model.Colors[i];
            const auto normal = model.Normals.empty() ? Vector3(0) : model.Normals[i];
            _data.Vertices.push_back(MovePoint(toWorld, model.Vertices[i]));
            // The 0 leaves out the translation. A model without normals passes zero here and gets
            // up from Direction.
            _data.Normals.push_back(Direction(toWorld * Vector4(normal, 0)));
            _data.Colors.push_back(Color32::From(
                {tint.R * paint.R / 255, tint.G * paint.G / 255, tint.B * paint.B / 255, paint.A / 255.f}));
        }
    }

    // Along this way a point keeps its place in the picture.
    Vector3 ToCamera(const Vector3& point) const
    {
        if (_system.Nearer == 0)
            return {0, 0, 0};
        auto& eye = _camera.GetTransform();
        return _camera.IsOrthographic ? -eye.Forward() : Direction(eye.Position() - point);
    }

private:
    const ParticleSystem& _system;
    const Camera& _camera;
    ParticlePlacer _placer;
    Rect _cell;
    MeshData& _data;
};

}

// Needs _system, so callers check that first. It is null for quads and also while no mesh is set.
Mesh* ParticleRenderer::Model() const { return _system->DrawsMesh() ? Mesh.Get() : nullptr; }

// A pool switches each copy on for a moment when it makes it. The mesh is made then, not when the copy is first shown
// in play, unless the particles' model is still on its way.
void ParticleRenderer::OnSwitched(bool isOn)
{
    Renderer::OnSwitched(isOn);
    if (!isOn || _drawn)
        return;
    _system = Node().FindComponent<ParticleSystem>();
    // A model without vertices would give a mesh without room, so making it is then left to the
    // first AddPieces that finds it ready.
    if (_system && (!_system->DrawsMesh() || (Mesh && Mesh->VertexCount() > 0)))
        MakeDrawn();
}

// It begins at its largest, so that it never has to grow.
void ParticleRenderer::MakeDrawn()
{
    const auto* model = Model();
    const std::size_t count = _system->Capacity();
    const auto vertices = count * (model ? model->Data().Vertices.size() : 4);

    // For 100 quads this makes 400 vertices and 600 indices. The channels are those that the
    // mesher fills: normals for models, two sets of coordinates for quads.
    MeshData data;
    data.Vertices.resize(vertices);
    data.Colors.resize(vertices);
    data.Triangles.resize(count * (model ? model->Data().Triangles.size() : 6));
    if (model)
        data.Normals.resize(vertices);
    else
        for (int set : {0, 1})
            data.Coordinates[set].resize(vertices);
    _drawn = std::make_unique<Engine::Mesh>(data);
    _drawn->OnDevice();
}

bool ParticleRenderer::IsReady()
{
    // The system may have been absent when this was switched on, so the search is repeated until
    // it finds one.
    if (!_system)
        _system = Node().FindComponent<ParticleSystem>();
    if (!_system || _system->LiveCount() == 0)
        return false;
    return !_system->DrawsMesh() || (Mesh && (Mesh->VertexCount() > 0 || Mesh->AskForPayload()));
}

Bounds ParticleRenderer::WorldBounds() const
{
    if (!_system || _system->LiveCount() == 0)
        return {GetTransform().Position()};

    // Place, Reach and ToWorld don't use the viewer's axes, so the default ones will do.
    const ParticlePlacer placer(*_system);
    auto boundsOf = [&, model = Model()](const Particle& particle) {
        return model ? model->LocalBounds().Moved(placer.ToWorld(particle))
                     : Bounds{placer.Place(particle), Vector3(placer.Reach(particle))};
    };
    auto bounds = boundsOf(_system->Particles().front());
    for (auto& particle : _system->Particles().subspan(1))
        bounds = bounds.Joined(boundsOf(particle));
    return bounds;
}

void ParticleRenderer::AddPieces(IRendererPieces& pieces)
{
    if (!IsReady())
        return;

    // One buffer serves all renderers, so calls must not overlap, and SetData has to be done with
    // it before the next call clears it.
    static MeshData data;
    ParticleMesher mesher(*_system, pieces.Viewer(), data);
    auto add = [&, model = Model()](const Particle& particle) {
        model ? mesher.AddModel(particle, model->Data()) : mesher.AddQuad(particle);
    };

    if (!_drawn)
        MakeDrawn();
    data.Clear();
    for (auto& particle : _system->Particles())
        add(particle);
    _drawn->SetData(data);

    // Sorted by its node: the systems of an effect then keep their order, wherever their particles fly. Around that
    // centre the bounds still hold all particles.
    const auto place = GetTransform().Position();
    const auto centre = place + mesher.ToCamera(place) * _system->Nearer;
    const auto room = _drawn->LocalBounds();
    // The extents grow by the distance between the centres. If the room runs from 0 to 10 on an
    // axis and the centre is at 2, they become 3 + 5 = 8, which reaches from -6 to 10.
    _drawn->SetLocalBounds({centre, glm::abs(room.Center - centre) + room.Extents});
    // The vertices are in world space already, hence the identity matrix.
    pieces.Add(*_drawn, Matrix4(1));
}

void ParticleRenderer::Describe(TypeBuilder<ParticleRenderer>& type)
{
    type.Define<Renderer>({FIELD(Mesh)});
    type.Needs<ParticleSystem>();
}

}
