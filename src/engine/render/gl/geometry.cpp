#include "engine/render/gl/geometry.h"

#include "engine/render/gl/context.h"
#include "engine/render/gl/functions.h"
#include "engine/render/render_statistics.h"

#include <cstddef>

namespace Lib::Engine::Gl
{

namespace
{

struct Vertex
{
    Vector3 Position;
    Vector3 Normal;
    Vector3 WeldedNormal;
    Color32 Color;
    Color32 SecondColor;
    std::array<Vector2, 3> Coordinates;
};

struct Attribute
{
    GLint Count;
    GLenum Type;
    std::size_t Offset;
};

// by the locations of Engine.glsl
constexpr Attribute Attributes[] = {
    {3, GL_FLOAT, offsetof(Vertex, Position)},
    {3, GL_FLOAT, offsetof(Vertex, Normal)},
    {3, GL_FLOAT, offsetof(Vertex, WeldedNormal)},
    {4, GL_UNSIGNED_BYTE, offsetof(Vertex, Color)},
    {4, GL_UNSIGNED_BYTE, offsetof(Vertex, SecondColor)},
    {2, GL_FLOAT, offsetof(Vertex, Coordinates)},
    {2, GL_FLOAT, offsetof(Vertex, Coordinates) + sizeof(Vector2)},
    {2, GL_FLOAT, offsetof(Vertex, Coordinates) + 2 * sizeof(Vector2)},
};

// Both lists grow when a shape needs more. The interface of a fight doesn't, however many figures it shows.
constexpr std::size_t FirstVertices = 8192;
constexpr std::size_t FirstIndices = FirstVertices * 6 / 4;

template <class T>
T ElementOr(const std::vector<T>& list, std::size_t index, const T& otherwise)
{
    return list.empty() ? otherwise : list[index];
}

}

Geometry::Geometry()
{
    gl.GenVertexArrays(1, &_array);
    gl.GenBuffers(1, &_vertices);
    gl.GenBuffers(1, &_indices);
    gl.BindVertexArray(_array);
    gl.BindBuffer(GL_ARRAY_BUFFER, _vertices);
    gl.BindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
    for (GLuint location = 0; auto& attribute : Attributes)
    {
        gl.EnableVertexAttribArray(location);
        gl.VertexAttribPointer(location++, attribute.Count, attribute.Type, attribute.Type != GL_FLOAT, sizeof(Vertex),
                               reinterpret_cast<const void*>(attribute.Offset));
    }
}

Geometry::~Geometry()
{
    if (!IsOpen())
        return;
    gl.DeleteVertexArrays(1, &_array);
    gl.DeleteBuffers(1, &_vertices);
    gl.DeleteBuffers(1, &_indices);
    CurrentRenderStatistics().MeshBytes -= _vertexBytes + _indexBytes;
}

void Geometry::Upload(unsigned target, const void* data, std::size_t bytes, std::int64_t& size)
{
    // what is filled a second time will be filled again
    gl.BufferData(target, static_cast<GLsizeiptr>(bytes), data, size == 0 ? GL_STATIC_DRAW : GL_STREAM_DRAW);

    auto& statistics = CurrentRenderStatistics();
    statistics.MeshBytes -= std::exchange(size, static_cast<std::int64_t>(bytes));
    statistics.MeshBytes += size;
    statistics.BytesUploaded += size;
}

void Geometry::UploadVertices(const MeshData& data)
{
    static std::vector<Vertex> packed(FirstVertices);
    const auto count = data.Vertices.size();
    packed.resize(std::max(packed.size(), count));
    for (std::size_t i = 0; i < count; ++i)
    {
        auto& vertex = packed[i];
        vertex.Position = data.Vertices[i];
        vertex.Normal = ElementOr(data.Normals, i, {0, 1, 0});
        vertex.WeldedNormal = ElementOr(data.WeldedNormals, i, vertex.Normal);
        vertex.Color = ElementOr(data.Colors, i, Color32::White());
        vertex.SecondColor = ElementOr(data.SecondColors, i, {});
        for (std::size_t set = 0; set < vertex.Coordinates.size(); ++set)
            vertex.Coordinates[set] = ElementOr(data.Coordinates[set], i, {0, 0});
    }
    _hasColors = !data.Colors.empty();
    gl.BindBuffer(GL_ARRAY_BUFFER, _vertices);
    Upload(GL_ARRAY_BUFFER, packed.data(), count * sizeof(Vertex), _vertexBytes);
}

void Geometry::UploadTriangles(const MeshData& data)
{
    gl.BindVertexArray(_array);

    // the highest short index would restart the primitive
    _hasLongIndices = data.Vertices.size() > 0xffff;
    if (_hasLongIndices)
        UploadIndices<std::uint32_t>(data);
    else
        UploadIndices<std::uint16_t>(data);
}

template <class Index>
void Geometry::UploadIndices(const MeshData& data)
{
    static std::vector<Index> indices(FirstIndices);
    indices.assign(data.Triangles.begin(), data.Triangles.end());
    indices.insert(indices.end(), data.Silhouette.begin(), data.Silhouette.end());
    Upload(GL_ELEMENT_ARRAY_BUFFER, indices.data(), indices.size() * sizeof(Index), _indexBytes);
}

// A software renderer fills no pixels until it is told to. In such portions it does so beside the next draws.
static void BeginWithPixels()
{
    constexpr int drawsAtOnce = 32;
    static const bool isSoftware = IsSoftware();
    static int draws = 0;
    if (isSoftware && ++draws % drawsAtOnce == 0)
        Flush();
}

void Geometry::Draw(const SubMesh& part) const
{
    const auto offset = static_cast<std::size_t>(part.First) * (_hasLongIndices ? 4 : 2);
    gl.BindVertexArray(_array);
    gl.DrawElements(GL_TRIANGLES, part.Count, _hasLongIndices ? GL_UNSIGNED_INT : GL_UNSIGNED_SHORT,
                    reinterpret_cast<const void*>(offset));
    BeginWithPixels();
}

}
