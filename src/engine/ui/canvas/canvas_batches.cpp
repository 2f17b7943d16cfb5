#include "engine/ui/canvas/canvas_batches.h"

#include "engine/base/numbers.h"
#include "engine/base/rect_math.h"
#include "engine/ui/canvas/canvas.h"

#include <cmath>
#include <limits>

namespace Lib::Engine
{

namespace
{

// Halves go up also after a little rounding error: two graphics compute their common edge in different ways.
Vector2 WholePixel(const Vector2& point) { return glm::floor(point + 0.51f); }

// Snapping what turns or grows would make it wobble. A mirror image is as good as the thing.
bool IsPlain(const GraphicDraw& draw)
{
    const float scale = Canvas::PixelsPerUnit();
    const auto error =
        glm::abs(glm::abs(draw.Right) - Vector2(scale, 0)) + glm::abs(glm::abs(draw.Up) - Vector2(0, scale));
    return error.x + error.y < 1e-4f * scale;
}

// One level for the whole part, so that no pixel must look for its own. It is the next sharper one.
int LevelFor(float texelsByPixel)
{
    constexpr float rounding = 0.01f;
    return texelsByPixel > 1 ? TruncTo<int>(std::log2(texelsByPixel) / 2 + rounding) : 0;
}

// A draw call for each level costs more there than it saves.
constexpr float fewPixels = 50000;

Color32 Product(Color32 a, Color32 b)
{
    auto part = [](int x, int y) { return static_cast<std::uint8_t>((x * y + 127) / 255); };
    return {part(a.R, b.R), part(a.G, b.G), part(a.B, b.B), part(a.A, b.A)};
}

}

CanvasBatches::CanvasBatches()
{
    constexpr std::size_t vertices = 1 << 13;
    _data.Vertices.reserve(vertices);
    _data.Colors.reserve(vertices);
    _data.Coordinates[0].reserve(vertices);
    _data.Coordinates[1].reserve(vertices);
    _data.Triangles.reserve(2 * vertices);
    _data.SubMeshes.reserve(128);
}

void CanvasBatches::Build(std::span<const GraphicDraw> draws)
{
    _data.Clear();
    _batches.clear();
    _pieces.clear();
    _areas.clear();
    _filledPixels = 0;
    for (auto& draw : draws)
    {
        const int firstVertex = static_cast<int>(_data.Vertices.size());
        AddVertices(draw);
        _areas.emplace_back();
        for (auto& part : draw.Shape->Parts())
            AddPiece(draw, part, firstVertex);
    }
    JoinBatches();
    WriteIndices();
}

void CanvasBatches::AddVertices(const GraphicDraw& draw)
{
    const auto snap = draw.SnapsToPixels && IsPlain(draw) ? draw.Shape->Snap : PixelSnap::Nothing;
    const auto pivot = snap == PixelSnap::Pivot ? WholePixel(draw.Pivot) : draw.Pivot;
    for (auto& vertex : draw.Shape->Vertices())
    {
        const auto point = pivot + draw.Right * vertex.Position.x + draw.Up * vertex.Position.y;
        _data.Vertices.emplace_back(snap == PixelSnap::Vertices ? WholePixel(point) : point, 0);
        _data.Colors.push_back(Product(vertex.Color, draw.Tint));
        _data.Coordinates[0].push_back(vertex.Uv0);
        _data.Coordinates[1].push_back(vertex.Uv1);
    }
}

void CanvasBatches::AddPiece(const GraphicDraw& draw, const MeshBuilder::Part& part, int firstVertex)
{
    const auto indices = draw.Shape->Indices().subspan(part.First, part.Count);
    Vector2 min(std::numeric_limits<float>::max()), max = -min;
    float area = 0, texelsByPixel = 0;
    for (std::size_t i = 0; i < indices.size(); i += 3)
    {
        auto corner = [&](std::size_t n) { return Vector2(_data.Vertices[firstVertex + indices[i + n]]); };
        const auto a = corner(0), b = corner(1), c = corner(2);
        min = glm::min(glm::min(min, a), glm::min(b, c));
        max = glm::max(glm::max(max, a), glm::max(b, c));
        const float pixels = std::abs(SignedArea(b - a, c - a)) / 2;
        area += pixels;
        if (pixels > 1 && part.Image)
        {
            auto at = [&](std::size_t n) { return _data.Coordinates[0][firstVertex + indices[i + n]]; };
            const float share = std::abs(SignedArea(at(1) - at(0), at(2) - at(0))) / 2;
            texelsByPixel =
                std::max(texelsByPixel, share * float(part.Image->Width()) * float(part.Image->Height()) / pixels);
        }
    }

    const auto bounds = RectBetween(min, max);
    const auto clip = RectBetween(WholePixel(MinOf(draw.Clip)), WholePixel(MaxOf(draw.Clip)));
    Piece piece{indices, firstVertex, bounds, OverlapOf(bounds, clip)};
    const float seenShare = piece.Seen.Width * piece.Seen.Height / (bounds.Width * bounds.Height);
    if (!(area * seenShare > 0))
        return;
    _filledPixels += area * seenShare;
    _areas.back() = _areas.back() == Rect() ? piece.Seen : RectAround(_areas.back(), piece.Seen);

    const bool isSmall = !draw.Surface && draw.Step == MaskStep::None && area * seenShare < fewPixels;
    const bool hasLevels = part.Image && part.Image->Settings().MipLevels != 1;
    const int level = isSmall ? LevelOfEachPixel : LevelFor(texelsByPixel);
    const State state{part.Image, draw.Surface, draw.MaskDepth, draw.Step, hasLevels ? level : 0};
    const int index = FindBatch(state, piece);
    if (index == std::ssize(_batches))
        _batches.push_back({state, clip, piece.Seen});

    auto& batch = _batches[index];
    batch.Bounds = RectAround(batch.Bounds, piece.Seen);
    batch.IndexCount += part.Count;
    piece.PieceBefore = std::exchange(batch.LastPiece, static_cast<int>(_pieces.size()));
    _pieces.push_back(piece);
}

// The earliest that it may join, which leaves most room for what lies on top of it; else the index of a new one.
int CanvasBatches::FindBatch(const State& state, const Piece& piece) const
{
    int found = static_cast<int>(_batches.size());
    for (int i = found - 1; i >= 0; --i)
    {
        auto& batch = _batches[i];
        if (batch.Shared == state && OverlapOf(piece.Bounds, batch.Clip) == piece.Seen)
            found = i;
        if (i == 0 || Overlaps(batch, piece.Seen))
            break;
    }
    return found;
}

bool CanvasBatches::Overlaps(const Batch& batch, const Rect& area) const
{
    if (!AreOverlapping(batch.Bounds, area))
        return false;
    for (int i = batch.LastPiece; i >= 0; i = _pieces[i].PieceBefore)
        if (AreOverlapping(_pieces[i].Seen, area))
            return true;
    return false;
}

// The letters on a panel came before the buttons on it, and those on the buttons after them. Now they meet.
void CanvasBatches::JoinBatches()
{
    for (auto batch = _batches.end(); batch != _batches.begin();)
    {
        --batch;
        auto isOnTop = [&](auto& later) {
            for (int i = batch->LastPiece; i >= 0; i = _pieces[i].PieceBefore)
                if (Overlaps(later, _pieces[i].Seen))
                    return true;
            return false;
        };
        for (auto later = batch + 1; later != _batches.end(); ++later)
        {
            if (TryJoin(*batch, *later))
            {
                batch = _batches.erase(batch);
                break;
            }
            if (isOnTop(*later))
                break;
        }
    }
}

bool CanvasBatches::TryJoin(Batch& earlier, Batch& later)
{
    if (earlier.Shared != later.Shared)
        return false;
    int first = earlier.LastPiece;
    for (int i = first; i >= 0; i = _pieces[i].PieceBefore)
    {
        if (OverlapOf(_pieces[i].Bounds, later.Clip) != _pieces[i].Seen)
            return false;
        first = i;
    }

    _pieces[first].PieceBefore = std::exchange(later.LastPiece, earlier.LastPiece);
    later.Bounds = RectAround(earlier.Bounds, later.Bounds);
    later.IndexCount += earlier.IndexCount;
    return true;
}

void CanvasBatches::WriteIndices()
{
    int count = 0;
    for (auto& batch : _batches)
    {
        for (int i = batch.LastPiece; i >= 0; i = _pieces[i].PieceBefore)
            _pieces[i].BatchIndex = static_cast<int>(_data.SubMeshes.size());
        _data.SubMeshes.push_back({std::exchange(count, count + batch.IndexCount), 0});
    }

    _data.Triangles.resize(count);
    for (auto& piece : _pieces)
    {
        auto& run = _data.SubMeshes[piece.BatchIndex];
        for (int index : piece.Indices)
            _data.Triangles[run.First + run.Count++] = piece.FirstVertex + index;
    }
}

}
