#include "tools/level/water_cover.h"

#include <algorithm>
#include <map>

namespace App::Level
{

namespace
{

using Line = std::vector<Vector2>;

// how far a bank may stray from the drawn shore
constexpr float tolerance = 0.12f;

constexpr Sample cellCorners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};

// Closed lines with the water on their right. Beyond the rim is land.
std::vector<Line> TraceShores(const Field& shore)
{
    auto& samples = shore.Samples;
    auto value = [&](Sample sample) { return samples.Has(sample) ? shore.Values[samples.IndexOf(sample)] : WorldSize; };

    // A shore crosses the sides of cells. The sum of a side's ends names it in both its cells.
    using Side = std::pair<int, int>;
    struct Crossing
    {
        Vector2 Point;
        Side Next;
    };
    auto side = [](Sample a, Sample b) { return Side(a.x + b.x, a.y + b.y); };
    std::map<Side, Crossing> crossings;
    for (int y = -1; y < samples.Rows(); ++y)
        for (int x = -1; x < samples.Columns(); ++x)
        {
            auto corner = [&](int i) { return Sample(x, y) + cellCorners[i % 4]; };
            for (int entering = 0; entering < 4; ++entering)
            {
                const float dry = value(corner(entering)), wet = value(corner(entering + 1));
                if (dry < 0 || wet >= 0)
                    continue;
                int leaving = entering + 1;
                while (value(corner(leaving + 1)) < 0)
                    ++leaving;
                crossings[side(corner(entering), corner(entering + 1))] = {
                    glm::mix(samples.PointOf(corner(entering)), samples.PointOf(corner(entering + 1)),
                             dry / (dry - wet)),
                    side(corner(leaving), corner(leaving + 1))};
            }
        }

    std::vector<Line> lines;
    while (!crossings.empty())
    {
        auto& line = lines.emplace_back();
        for (auto crossing = crossings.extract(crossings.begin()); crossing;
             crossing = crossings.extract(crossing.mapped().Next))
            line.push_back(crossing.mapped().Point);
        line.push_back(line.front());
    }
    return lines;
}

// As thick as the water behind it allows.
Outline Bank(const Field& shore, Vector2 from, Vector2 to)
{
    const Vector2 inwards = Turned(glm::normalize(to - from), 90);
    const float steps = std::ceil(glm::distance(from, to) / Lattice::Step);
    auto fits = [&](float thickness) {
        for (float step = 0; step <= steps; ++step)
            if (shore.At(glm::mix(from, to, step / steps) + inwards * thickness) >= tolerance)
                return false;
        return true;
    };
    float thickness = 3;
    while (thickness > 0.2f && !fits(thickness))
        thickness /= 2;
    return Outline::Line(from + inwards * (thickness / 2), to + inwards * (thickness / 2), thickness);
}

// One bank for a line that is straight enough; any other is split where it strays the most.
void AddBanks(const Field& shore, std::span<const Vector2> line, std::vector<Outline>& boxes)
{
    auto stray = [&](Vector2 point) { return DistanceToLine(point, line.front(), line.back()); };
    const auto farthest = std::ranges::max_element(line, {}, stray);
    if (stray(*farthest) > tolerance)
    {
        AddBanks(shore, {line.begin(), farthest + 1}, boxes);
        AddBanks(shore, {farthest, line.end()}, boxes);
    }
    else if (glm::distance(line.front(), line.back()) > 0.01f)
        boxes.push_back(Bank(shore, line.front(), line.back()));
}

// Covers the cells between samples that lie in the water as a whole. A cell has the number of its south-west corner.
class Filling
{
public:
    Filling(const Field& shore, std::span<const Outline> banks)
        : _samples(shore.Samples),
          _cells(_samples.Count(), Cell::Shore)
    {
        for (int y = 0; y + 1 < _samples.Rows(); ++y)
            for (int x = 0; x + 1 < _samples.Columns(); ++x)
                if (std::ranges::all_of(cellCorners, [&](Sample corner) {
                        return shore.Values[_samples.IndexOf(Sample(x, y) + corner)] < -2 * tolerance;
                    }))
                    _cells[_samples.IndexOf({x, y})] = Cell::Open;

        for (auto& bank : banks)
            _samples.ForEachNear(bank, 0, [&](std::size_t cell, Vector2 corner) {
                if (_cells[cell] == Cell::Open && bank.Distance(corner + Lattice::Step / 2) < -Lattice::Step / 2)
                    _cells[cell] = Cell::Covered;
            });
    }

    void AddBoxes(std::vector<Outline>& boxes)
    {
        for (int y = 0; y < _samples.Rows(); ++y)
            for (int x = 0; x < _samples.Columns(); ++x)
                if (_cells[_samples.IndexOf({x, y})] == Cell::Open)
                    boxes.push_back(Grow({x, y}));
    }

private:
    enum class Cell : std::uint8_t
    {
        Shore,
        Open,
        Covered,
    };

    // All south of the cell is covered already.
    Outline Grow(Sample cell)
    {
        Sample first = cell, last = cell;
        for (bool hasGrown = true; hasGrown;)
        {
            const bool north = IsWorthTaking({first.x, last.y + 1}, {last.x, last.y + 1});
            last.y += north;
            const bool east = IsWorthTaking({last.x + 1, first.y}, {last.x + 1, last.y});
            last.x += east;
            const bool west = IsWorthTaking({first.x - 1, first.y}, {first.x - 1, last.y});
            first.x -= west;
            hasGrown = north || east || west;
        }
        const Vector2 lower = _samples.PointOf(first), upper = _samples.PointOf(last + 1);
        _samples.ForEach(lower, _samples.PointOf(last), [&](std::size_t i, Vector2) { _cells[i] = Cell::Covered; });
        return Outline::Box((lower + upper) / 2.f, upper - lower);
    }

    bool IsWorthTaking(Sample first, Sample last) const
    {
        if (!_samples.Has(first) || !_samples.Has(last))
            return false;
        bool hasOpen = false, hasShore = false;
        _samples.ForEach(_samples.PointOf(first), _samples.PointOf(last), [&](std::size_t cell, Vector2) {
            hasOpen |= _cells[cell] == Cell::Open;
            hasShore |= _cells[cell] == Cell::Shore;
        });
        return hasOpen && !hasShore;
    }

    const Lattice& _samples;
    std::vector<Cell> _cells;
};

}

std::vector<Outline> CoverWater(Field shore, std::span<const Outline> decks)
{
    for (auto& deck : decks)
        shore.Samples.ForEachNear(deck, 2, [&](std::size_t sample, Vector2 point) {
            shore.Values[sample] = std::max(shore.Values[sample], -deck.Distance(point));
        });

    std::vector<Outline> boxes;
    for (auto& line : TraceShores(shore))
        AddBanks(shore, line, boxes);
    Filling(shore, boxes).AddBoxes(boxes);
    return boxes;
}

}
