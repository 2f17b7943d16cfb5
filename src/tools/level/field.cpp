/*
 * Builds grids of distances from lines and reads them back at free points. SmoothLine turns a few
 * given points into a dense line, AddLine or Enclosed writes its distances into a Field, and At
 * interpolates between the samples. The Lattice maps between points and indices for all of them.
 */
#include "tools/level/field.h"

#include "engine/base/numbers.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;

// The one more is for the far rim: a width of 100 gives 201 columns.
Lattice::Lattice(Vector2 lower, Vector2 upper)
    : _lower(lower),
      _count(RoundTo<int>((upper.x - lower.x) / Step) + 1, RoundTo<int>((upper.y - lower.y) / Step) + 1)
{}

Sample Lattice::Nearest(Vector2 point) const
{
    // Adding a half makes the truncation round to the nearest sample. Points below the lower
    // corner are caught by the clamp.
    const Vector2 steps = (point - _lower) / Step + 0.5f;
    return glm::clamp(Sample(TruncTo<int>(steps.x), TruncTo<int>(steps.y)), Sample(0), _count - 1);
}

float Field::At(Vector2 point) const
{
    // Half a step back turns the nearest sample into the lower left one of the cell, and the
    // minimum leaves room for its right and upper neighbours. So there must be two columns and two
    // rows.
    const Sample corner =
        glm::min(Samples.Nearest(point - Lattice::Step / 2), Sample(Samples.Columns() - 2, Samples.Rows() - 2));
    const Vector2 share = glm::clamp((point - Samples.PointOf(corner)) / Lattice::Step, 0.f, 1.f);
    auto value = [&](int right, int up) { return Values[Samples.IndexOf(corner + Sample(right, up))]; };
    return glm::mix(glm::mix(value(0, 0), value(1, 0), share.x), glm::mix(value(0, 1), value(1, 1), share.x), share.y);
}

void Field::AddLine(std::span<const Vector2> line, float width)
{
    // Samples farther off would get more than Far, which no value exceeds anyway.
    const float reach = Far + width / 2;
    for (std::size_t i = 1; i < line.size(); ++i)
    {
        const Vector2 from = line[i - 1], to = line[i];
        Samples.ForEach(glm::min(from, to) - reach, glm::max(from, to) + reach, [&](std::size_t index, Vector2 point) {
            Values[index] = std::min(Values[index], DistanceToLine(point, from, to) - width / 2);
        });
    }
}

Field Field::Enclosed(const Lattice& samples, std::span<const Vector2> line)
{
    Field field(samples);
    field.AddLine(line, 0);

    std::vector<float> crossings;
    for (int row = 0; row < samples.Rows(); ++row)
    {
        const float y = samples.PointOf({0, row}).y;
        crossings.clear();
        // A row crosses a piece if just one end lies above it. So a corner exactly on the row
        // isn't counted twice in passing, and level pieces, which would divide by zero, drop out.
        for (std::size_t i = 1; i < line.size(); ++i)
            if (const Vector2 from = line[i - 1], to = line[i]; (from.y > y) != (to.y > y))
                crossings.push_back(glm::mix(from.x, to.x, (y - from.y) / (to.y - from.y)));
        std::ranges::sort(crossings);

        std::size_t passed = 0;
        // Crossings and columns both run eastwards, so `passed` never goes back. An odd number of
        // crossings to the west means inside. Once all are passed, the rest of the row is outside
        // and keeps its sign.
        for (int column = 0; column < samples.Columns() && passed < crossings.size(); ++column)
        {
            while (passed < crossings.size() && crossings[passed] < samples.PointOf({column, row}).x)
                ++passed;
            if (passed % 2 == 1)
                field.Values[samples.IndexOf({column, row})] *= -1;
        }
    }
    return field;
}

std::vector<Vector2> SmoothLine(std::span<const Vector2> points, Vector2 origin, bool isClosed)
{
    const int count = int(points.size());
    // A closed line wraps round, so its first point must not be given twice; an open one repeats
    // its ends, where the curve then heads along the last piece.
    auto point = [&](int i) {
        return points[std::size_t(isClosed ? (i + count) % count : std::clamp(i, 0, count - 1))];
    };
    auto heading = [&](int i) {
        const Vector2 across = point(i + 1) - point(i - 1);
        // Neighbours in the same place give no direction, and normalizing zero would yield NaN.
        return across == Vector2(0, 0) ? across : glm::normalize(across);
    };

    std::vector<Vector2> line{origin + point(0)};
    for (int i = 0; i < (isClosed ? count : count - 1); ++i)
    {
        // Handles in proportion to the piece: a short one beside a long one gets no loop.
        const Vector2 from = point(i), to = point(i + 1);
        const float length = glm::distance(from, to);
        const Vector2 leaving = from + heading(i) * (length / 3), arriving = to - heading(i + 1) * (length / 3);
        const int steps = std::max(4, RoundTo<int>(length / 2));
        for (int step = 1; step <= steps; ++step)
        {
            const float t = float(step) / float(steps), u = 1 - t;
            line.push_back(origin + from * (u * u * u) + leaving * (3 * u * u * t) + arriving * (3 * u * t * t) +
                           to * (t * t * t));
        }
    }
    // Enclosed relies on the ends being exactly equal.
    line.back() = isClosed ? line.front() : line.back();
    return line;
}

}
