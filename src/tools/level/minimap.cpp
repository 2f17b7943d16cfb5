#include "tools/level/minimap.h"

#include <algorithm>

namespace App::Level
{

namespace
{

constexpr Color shallows{0.42f, 0.86f, 0.82f, 1};
constexpr Color lake{0.2f, 0.62f, 0.82f, 1};
constexpr Color sea{0.16f, 0.5f, 0.76f, 1};
constexpr Color wilderness{0.17f, 0.33f, 0.25f, 1};
constexpr Color shade{0.16f, 0.14f, 0.32f, 0.35f};

Color GroundColour(const Layout& layout, Vector2 point)
{
    // the four samples round the point
    std::array<float, GroundLayerCount> weights{};
    for (float x : {-0.24f, 0.24f})
        for (float y : {-0.24f, 0.24f})
        {
            auto& samples = layout.Land.Samples;
            auto& ground = layout.Land.Ground[samples.IndexOf(samples.Nearest(point + Vector2(x, y)))];
            for (std::size_t layer = 0; layer < weights.size(); ++layer)
                weights[layer] += ground[layer];
        }

    // a high power lets the strongest layer win within a pixel or two
    Color colour;
    float sum = 0;
    for (std::size_t layer = 0; layer < weights.size(); ++layer)
        if (const float square = weights[layer] * weights[layer]; square > 0)
        {
            sum += square * square;
            colour = Mixed(colour, layout.Table.Layers[layer].Colour, square * square / sum);
        }
    return colour;
}

Color WaterColour(float depth)
{
    const Color water = Mixed(Mixed(shallows, lake, depth / 4.5f), sea, (depth - 6) / 8);
    return Mixed(Color::White(), water, 0.2f + depth);
}

Outline Moved(const Outline& outline, Vector2 way, float scale = 1)
{
    return outline.IsCircle() ? Outline::Circle(outline.Centre() + way, outline.Radius() * scale)
                              : Outline::Box(outline.Centre() + way, outline.Size() * scale, outline.Yaw());
}

// as the camera sees it from above
Outline TopOf(const Piece& piece)
{
    constexpr float eaves = 0.6f;
    if (piece.Kind->Role == PropRole::Building)
        return Outline::Box(piece.At, piece.Kind->Box + 2 * eaves, piece.Yaw);
    if (piece.Kind->Box != Vector2(0, 0))
        return Outline::Box(piece.At, glm::max(piece.Kind->Box * piece.Scale, 0.6f), piece.Yaw);
    return Outline::Circle(piece.At, piece.Kind->Reach * piece.Scale);
}

// Lit from the south-west, as the game is.
void DrawPiece(Canvas& canvas, const Piece& piece)
{
    const Outline top = TopOf(piece);
    const Color colour = piece.Kind->Colour, lit = Mixed(colour, {1, 0.98f, 0.8f, 1}, 0.22f);
    if (piece.Kind->Blocks != Blocks::None)
        canvas.Fill(Moved(top, Vector2(0.2f, 0.16f) * piece.Kind->Height * piece.Scale), shade);
    canvas.Fill(top, colour);

    if (piece.Kind->Role == PropRole::Building)
    {
        // the slope on one side of the ridge
        const Vector2 half = top.Size().x >= top.Size().y ? Vector2(1, 0.5f) : Vector2(0.5f, 1);
        const Vector2 aside = glm::abs(Turned(top.Size() * (1.f - half) / 2.f, top.Yaw()));
        canvas.Fill(Outline::Box(top.Centre() - aside, top.Size() * half, top.Yaw()), lit);
    }
    else if (piece.Kind->Role == PropRole::Bridge)
    {
        for (auto& rail : piece.Colliders())
            canvas.Stroke(rail, Mixed(colour, Color::Black(), 0.4f));
    }
    else if (piece.Kind->Blocks == Blocks::All)
        canvas.Fill(Moved(top, Vector2(-0.16f) * top.Radius(), 0.62f), lit);
}

}

void DrawLand(Canvas& canvas, const Layout& layout)
{
    canvas.Paint(layout.Text.Lower(), layout.Text.Upper(), [&](Vector2 point) {
        const float depth = -layout.Land.Shore.At(point);
        const float wetness = 0.5f + depth / canvas.PixelSize();
        return wetness >= 1 ? WaterColour(depth) : Mixed(GroundColour(layout, point), WaterColour(depth), wetness);
    });
}

Canvas DrawMinimap(const Layout& layout)
{
    Canvas canvas({0, 0}, Vector2(WorldSize), 2, layout.Text.Coast.Points.empty() ? wilderness : sea);
    DrawLand(canvas, layout);

    std::vector<const Piece*> shown;
    for (auto& piece : layout.Pieces)
        if (piece.Kind->Colour.A > 0)
            shown.push_back(&piece);
    std::ranges::sort(shown, {}, [](auto* piece) { return std::tuple(piece->Kind->Height, piece->At.x, piece->At.y); });
    for (auto* piece : shown)
        DrawPiece(canvas, *piece);
    return canvas;
}

}
