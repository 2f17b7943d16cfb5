/*
 * Draws shapes onto a grid of pixels and writes it as a PNG. Shapes are lists of corners in units
 * of the plane: the functions at the end make them around the origin, Placed turns and moves them,
 * and Picture fills or outlines them. All painting goes through ForEachPixel, the one place that
 * turns units into pixels and y upside down. The order of calls matters, because each one paints
 * over what is already there.
 */
#pragma once

#include "engine/base/vectors.h"
#include "engine/physics2d/shape2d.h"

#include <glm/common.hpp>
#include <png.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <numbers>
#include <vector>

// Drawings of the battle plane from above, for demos.

struct Colour
{
    // Write hands the pixels to libpng as they lie in memory, so these must stay three bytes in
    // the order of its RGB format.
    unsigned char Red, Green, Blue;
};

using Points = std::vector<Lib::Engine::Vector2>;

// A line from there to the right crosses the outline an odd number of times.
inline bool IsInside(const Points& outline, Lib::Engine::Vector2 place)
{
    bool isInside = false;
    for (std::size_t i = 0; i < outline.size(); i++)
    {
        // The remainder joins the last corner to the first, so outlines needn't repeat a corner.
        Lib::Engine::Vector2 a = outline[i], b = outline[(i + 1) % outline.size()];
        // An edge counts only if its ends lie on different sides of the height, so a level edge
        // never reaches the division. For the edge from (2, 0) to (2, 4) and the place (1, 1), the
        // crossing is at x = 2, right of the place, and the answer flips.
        if ((a.y > place.y) != (b.y > place.y) && place.x < a.x + (place.y - a.y) / (b.y - a.y) * (b.x - a.x))
            isInside = !isInside;
    }
    return isInside;
}

// The plane from (0, 0) to (width, height), with y upwards.
class Picture
{
public:
    using Vector2 = Lib::Engine::Vector2;

    // Width and height are in units: 20 by 10 at 16 pixels per unit makes 320 by 160 pixels.
    Picture(int width, int height, int pixelsPerUnit, Colour ground)
        : _width(width * pixelsPerUnit),
          _height(height * pixelsPerUnit),
          _scale(float(pixelsPerUnit)),
          _pixels(std::size_t(_width) * std::size_t(_height), ground)
    {}

    // Each pixel becomes colourAt(its place, its colour so far).
    template <class ColourAt>
    void Paint(ColourAt colourAt)
    {
        // Two opposite corners are enough here, since ForEachPixel uses only the bounds of an
        // outline.
        ForEachPixel({{0, 0}, Vector2(_width, _height) / _scale},
                     [&](Vector2 place, Colour& pixel) { pixel = colourAt(place, pixel); });
    }

    void Fill(const Points& outline, Colour colour, float strength = 1)
    {
        // The bounds cover more than the shape, so each pixel is tested by its centre.
        ForEachPixel(outline, [&](Vector2 place, Colour& pixel) {
            if (IsInside(outline, place))
                pixel = Mixed(pixel, colour, strength);
        });
    }

    void Line(Vector2 from, Vector2 to, Colour colour, float width = 0.08f)
    {
        Vector2 way = to - from;
        // At right angles to the line and half its width long. From (0, 0) to (4, 0) with width
        // 0.08 it is (0, 0.04). The lower limit keeps a line without length from dividing by zero.
        Vector2 aside = Vector2(-way.y, way.x) * (width / 2 / std::max(std::hypot(way.x, way.y), 1e-6f));
        Fill({from + aside, to + aside, to - aside, from - aside}, colour);
    }

    void Outline(const Points& points, Colour colour, float width = 0.08f)
    {
        for (std::size_t i = 0; i < points.size(); i++)
            Line(points[i], points[(i + 1) % points.size()], colour, width);
    }

    bool Write(const char* path) const
    {
        png_image image{};
        image.version = PNG_IMAGE_VERSION;
        image.width = png_uint_32(_width);
        image.height = png_uint_32(_height);
        image.format = PNG_FORMAT_RGB;
        // The second zero is the row stride, by which libpng takes the rows as tightly packed.
        // False means that the file couldn't be written.
        return png_image_write_to_file(&image, path, 0, _pixels.data(), 0, nullptr) != 0;
    }

private:
    static Colour Mixed(Colour a, Colour b, float part)
    {
        // The cast cuts off the fraction: half way from 0 to 255 gives 127. The part has to lie
        // between 0 and 1 to stay within a byte.
        auto mix = [part](unsigned char from, unsigned char to) {
            return static_cast<unsigned char>(std::lerp(float(from), float(to), part));
        };
        return {mix(a.Red, b.Red), mix(a.Green, b.Green), mix(a.Blue, b.Blue)};
    }

    template <class Action>
    void ForEachPixel(const Points& outline, Action action)
    {
        // The outline needs at least one point.
        Vector2 lower = outline[0], upper = outline[0];
        for (Vector2 point : outline)
        {
            lower = glm::min(lower, point);
            upper = glm::max(upper, point);
        }
        // Limits the bounds to the picture, so no index leaves the pixels. The added 1 makes up
        // for int() cutting off: an upper x of 2.25 at 10 pixels per unit gives 23.5, so column 22
        // is still visited.
        lower = glm::max(lower * _scale, Vector2(0, 0));
        upper = glm::min(upper * _scale + 1.0f, Vector2(_width, _height));
        // Places are pixel centres, hence the half. The first row in memory is the top one, so in
        // a picture 160 pixels high y = 0 lands in row 159.
        for (int y = int(lower.y); y < int(upper.y); y++)
            for (int x = int(lower.x); x < int(upper.x); x++)
                action((Vector2(x, y) + 0.5f) / _scale, _pixels[std::size_t((_height - 1 - y) * _width + x)]);
    }

    int _width, _height;
    float _scale;
    std::vector<Colour> _pixels;
};

// Outlines around the origin. Angles are in radians.

constexpr float Pi = std::numbers::pi_v<float>;

inline Points Ring(float from, float to, float radius, int steps = 36)
{
    Points points;
    // Both ends are included, which makes steps + 1 points. If `to` is less than `from`, the
    // points run clockwise.
    for (int i = 0; i <= steps; i++)
    {
        float angle = from + (to - from) * float(i) / float(steps);
        points.push_back(Lib::Engine::Vector2(std::cos(angle), std::sin(angle)) * radius);
    }
    return points;
}

inline Points Circle(float radius) { return Ring(0, 2 * Pi, radius); }

// ahead, which is upwards
inline Points Sector(float angle, float innerRadius, float outerRadius)
{
    auto points = Ring(Pi / 2 - angle / 2, Pi / 2 + angle / 2, outerRadius);
    // Runs back the other way, so the outline goes along one side and returns without crossing
    // itself. An angle of Pi / 2 spans 45 to 135 degrees.
    auto inner = Ring(Pi / 2 + angle / 2, Pi / 2 - angle / 2, innerRadius);
    points.insert(points.end(), inner.begin(), inner.end());
    return points;
}

inline Points Rectangle(Lib::Engine::Vector2 size, Lib::Engine::Vector2 offset = {0, 0})
{
    Lib::Engine::Vector2 half = size / 2.0f;
    // The corners go round the rectangle; in another order the outline would cross itself.
    return {
        offset - half, {offset.x + half.x, offset.y - half.y}, offset + half, {offset.x - half.x, offset.y + half.y}};
}

// The drawing's own way of turning clockwise, so that it can show a mistake of the colliders.
inline Points Placed(Points points, const Lib::Engine::Pose2D& pose)
{
    for (auto& point : points)
    {
        // Angles from atan2 grow anticlockwise, so subtracting turns clockwise: (0, 1) with a
        // rotation of Pi / 2 comes to angle 0, which is (1, 0). The turn is about the origin and
        // comes before the move.
        float angle = std::atan2(point.y, point.x) - pose.Rotation;
        point = pose.Position + Lib::Engine::Vector2(std::cos(angle), std::sin(angle)) * std::hypot(point.x, point.y);
    }
    return points;
}
