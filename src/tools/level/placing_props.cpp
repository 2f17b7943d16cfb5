/*
 * Puts props on the map in three ways: one by one at written points, in rows along lines and arcs,
 * and scattered over a grid of squares. The rolls come from dice made from the seed and a position
 * or square, not from how many pieces came before. Written props are added without a test, rows
 * leave out what touches a road, and scattered props must find room among what the layout already
 * holds, so obstacles, starts and markers have to be there first.
 */
#include "tools/level/placing.h"

#include "engine/base/numbers.h"

#include <glm/trigonometric.hpp>

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

// The names must not be empty and must be known to the table, as the answer is dereferenced at
// once.
const PropKind& OneOf(const std::vector<std::string>& names, const PropTable& table, Dice& dice)
{
    return *table.FindProp(names[std::size_t(dice.Whole(0, int(names.size()) - 1))]);
}

// In a back corner, out of the way between the doors.
Vector2 HidingPlace(const Piece& building) { return building.ToWorld(building.Floor().Size() / 2.f - 1.1f); }

class RowPlacing
{
public:
    RowPlacing(Layout& layout, const RowText& row, std::string entry)
        : _layout(layout),
          _row(row),
          _entry(std::move(entry)),
          _origin(layout.Text.OriginOf(row.Place)),
          _step(row.Every != 0 ? row.Every : layout.Table.FindProp(row.Props.front())->Box.x)
    {}

    void Run()
    {
        // A point written twice in a row gives no direction and is skipped, since normalizing it
        // would yield NaN. The 90 degrees less lay the prop's own x along the line.
        for (auto& line : _row.Lines)
            for (std::size_t i = 1; i < line.size(); ++i)
                if (const Vector2 way = line[i] - line[i - 1]; way != Vector2(0, 0))
                    for (float offset : Offsets(glm::length(way)))
                        Put((line[i - 1] + line[i]) / 2.f + glm::normalize(way) * offset, YawOf(way) - 90);

        // An arc is its radius, then the yaws it runs from and to; the offsets are lengths along
        // it. Radius 10 from 0 to 90 is 15.7 long; with a step of 4 that makes 4 pieces, the first
        // at -6 and so at yaw 45 - 34.4 = 10.6.
        for (auto& arc : _row.Arcs)
            if (const float radius = arc.x; radius > 0)
                for (float offset : Offsets(glm::radians(arc.z - arc.y) * radius))
                {
                    const float yaw = (arc.y + arc.z) / 2 + glm::degrees(offset / radius);
                    Put(Turned({0, radius}, yaw), yaw);
                }
    }

private:
    // of the pieces on a stretch, from its middle
    std::vector<float> Offsets(float length) const
    {
        // At least one piece, however short the stretch. The step is kept rather than fitted:
        // length 11 with step 4 gives 3 pieces at -4, 0 and 4, which stick out half a unit at both
        // ends if each is as wide as the step.
        const int count = std::clamp(RoundTo<int>(length / _step), 1, 1000);
        std::vector<float> offsets;
        for (int i = 0; i < count; ++i)
            offsets.push_back((float(i) - float(count - 1) / 2) * _step);
        return offsets;
    }

    void Put(Vector2 offset, float yaw)
    {
        auto dice = Dice(_layout.Text.Seed, "Rows").For(_origin + offset);
        auto& kind = OneOf(_row.Props, _layout.Table, dice);
        auto piece = Layout::Rolled(kind, _origin + offset, dice, _entry);
        piece.Yaw = yaw + dice.Between(-_row.Loose, _row.Loose);
        if (_layout.GapToRoad(piece.Footprint()) > 0)
            _layout.Add(std::move(piece));
    }

    Layout& _layout;
    const RowText& _row;
    std::string _entry;
    Vector2 _origin;
    // Between the middles of neighbours. Where the row's Every is 0 it is the box width of the
    // first prop, even if others are rolled.
    float _step;
};

// The world is cut into squares, each with its own dice and at most one prop of the rule.
class Scattering
{
public:
    Scattering(Layout& layout, const ScatterText& rule, std::string entry)
        : _layout(layout),
          _rule(rule),
          _entry(std::move(entry)),
          _dice(layout.Text.Seed, rule.Name),
          _clumps(layout.Text.Seed, rule.Name + " clumps"),
          _in(RegionsOf(rule.In)),
          _notIn(RegionsOf(rule.NotIn))
    {}

    void Run()
    {
        // Density counts squares per 100 square units and must be above 0: 4 gives squares of side
        // 5.
        const float side = 10 / std::sqrt(_rule.Density);
        const Vector2 first = _layout.Text.Lower() / side, last = _layout.Text.Upper() / side;
        for (int y = TruncTo<int>(first.y); y <= TruncTo<int>(last.y); ++y)
            for (int x = TruncTo<int>(first.x); x <= TruncTo<int>(last.x); ++x)
            {
                auto dice = _dice.For(x, y);
                auto& kind = OneOf(_rule.Props, _layout.Table, dice);
                for (int attempt = 0; attempt < 3; ++attempt)
                {
                    const Vector2 at = Vector2{float(x) + dice.Share(), float(y) + dice.Share()} * side;
                    // No second attempt here: a square that lies half in the wanted area would be
                    // filled up to 7 times in 8 instead of half the time, and props would crowd
                    // along the border.
                    if (!IsWanted(at))
                        break;
                    if (auto piece = Rolled(kind, at, dice, (x + y) % 2 != 0); HasRoom(piece))
                    {
                        _layout.Add(std::move(piece));
                        break;
                    }
                }
            }
    }

private:
    Piece Rolled(const PropKind& kind, Vector2 at, Dice& dice, bool isOdd) const
    {
        const int turn = _rule.Add90ToEveryOther && isOdd ? 90 : 0;
        const int from = RoundTo<std::int16_t>(_rule.Yaw.x), to = RoundTo<std::int16_t>(_rule.Yaw.y);
        // The braces draw yaw before scale. Stretch has dice of its own, made from the point, and
        // so takes no roll from the square's sequence.
        return {&kind,
                at,
                float(dice.Whole(from, std::max(from, to)) + turn),
                dice.Between(kind.Scale.x, kind.Scale.y),
                _entry,
                _dice.For(at).Between(_rule.Stretch.x, _rule.Stretch.y)};
    }

    std::vector<Region> RegionsOf(const std::vector<std::string>& names) const
    {
        std::vector<Region> regions;
        for (auto& name : names)
            regions.emplace_back(_layout.Text, *_layout.Text.FindRegion(name));
        return regions;
    }

    bool IsWanted(Vector2 point) const
    {
        auto holds = [&](const Region& region) { return region.Distance(point) < 0; };
        auto isWithin = [&](const Field& field, Vector2 range) {
            const float distance = field.At(point);
            return distance >= range.x && distance <= range.y;
        };
        return Outline::Box(_layout.Text.Centre, _layout.Text.Size).Distance(point) < 0 &&
               isWithin(_layout.Land.Shore, _rule.Shore.value_or(Vector2(1, WorldSize))) &&
               (!_rule.Roadside || isWithin(_layout.Land.Road, *_rule.Roadside)) &&
               (_in.empty() || std::ranges::any_of(_in, holds)) && std::ranges::none_of(_notIn, holds) &&
               DepthInPatch(_clumps, point, _rule.Cover, _rule.ClumpSize) > 0;
    }

    bool HasRoom(const Piece& piece) const
    {
        const auto footprint = piece.Footprint();
        // What blocks nobody and is no bush may stand in KeptFree and is not asked what it hides;
        // it just stays out of blockers and bushes, and off the road unless the rule is for the
        // roadside.
        if (piece.Kind->Blocks == Blocks::None && piece.Kind->Role != PropRole::Bush)
            return (_rule.Roadside || _layout.GapToRoad(footprint) > 0) && KeepsOff(footprint, _layout.Blockers, 0) &&
                   KeepsOff(footprint, _layout.Bushes, 0);

        // a little more, since positions are rounded
        const float gap = piece.Kind->Blocks == Blocks::None ? 0 : RouteWidth + 0.03f;
        return _layout.GapToRoad(footprint) > 0.6f && _layout.GapToEdge(footprint) > gap &&
               KeepsOff(footprint, _layout.KeptFree, 0) && KeepsOff(footprint, _layout.Bushes, 0) &&
               KeepsOff(footprint, _layout.Blockers, gap) && !HidesSomething(piece);
    }

    bool HidesSomething(Piece piece) const
    {
        // the same margin
        piece.Scale += 0.03f;
        return std::ranges::any_of(_layout.Starts, [&](auto& start) { return piece.Hides(start.At); }) ||
               std::ranges::any_of(_layout.Markers,
                                   [&](auto& marker) { return marker.MustBeSeen() && piece.Hides(marker.At); });
    }

    // Must stay declared before _in and _notIn, whose initializers call RegionsOf, which reads it.
    Layout& _layout;
    const ScatterText& _rule;
    std::string _entry;
    Dice _dice, _clumps;
    std::vector<Region> _in, _notIn;
};

}

void PlaceProps(Layout& layout, std::string_view section, const std::vector<PropText>& entries)
{
    for (std::size_t i = 0; i < entries.size(); ++i)
    {
        auto& entry = entries[i];
        auto& kind = *layout.Table.FindProp(entry.Prop);
        for (Vector2 offset : entry.At)
        {
            const Vector2 at = layout.Text.OriginOf(entry.Place) + offset;
            auto dice = Dice(layout.Text.Seed, "Props").For(at);
            auto piece = Layout::Rolled(kind, at, dice, EntryName(section, i));
            piece.Yaw = entry.Yaw.value_or(piece.Footprint().IsCircle() ? piece.Yaw : 0);
            piece.Scale = entry.Scale.value_or(piece.Scale);
            // Comes after the yaw, which HidingPlace turns by, and before the move that empties
            // the piece. In a building of 10 by 8 at yaw 0 the marker lies 3.4 east and 2.4 north
            // of the centre.
            if (!entry.Holds.empty())
                layout.Add(Marker{.Table = entry.Holds, .At = HidingPlace(piece), .Entry = piece.Entry});
            layout.Add(std::move(piece));
        }
    }
}

void PlaceRows(Layout& layout)
{
    for (std::size_t i = 0; i < layout.Text.Rows.size(); ++i)
        RowPlacing(layout, layout.Text.Rows[i], EntryName("Rows", i)).Run();
}

void ScatterProps(Layout& layout)
{
    for (std::size_t i = 0; i < layout.Text.Scatter.size(); ++i)
        Scattering(layout, layout.Text.Scatter[i], EntryName("Scatter", i)).Run();
}

}
