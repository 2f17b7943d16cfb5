#include "tools/level/map_reading.h"

#include "engine/assets/value_reader.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "tools/level/field.h"

#include <algorithm>
#include <cmath>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

constexpr std::string_view mapFolder = "Maps/";
constexpr std::string_view ending = ".asset";

JsonValue::Object ReadObject(const IContentFolder& source, const std::string& file, MapFaults& faults)
{
    try
    {
        auto json = ParseJson(source.Read(file));
        if (auto* members = json.AsObject())
            return std::move(*members);
        faults.Receiver()({file, "", "an object", json.ShortText()});
    }
    catch (const Error& error)
    {
        faults.Receiver()({file, "", "a JSON text", error.Message()});
    }
    return {};
}

// null when there is none
JsonValue Take(JsonValue::Object& members, std::string_view name)
{
    auto found = std::ranges::find(members, name, &JsonMember::Name);
    if (found == members.end())
        return {};
    auto value = std::move(found->Value);
    members.erase(found);
    return value;
}

JsonValue::Object ReadSections(const IContentFolder& source, std::string_view map, std::vector<std::string> others,
                               MapFaults& faults)
{
    std::erase(others, map);
    auto sections = ReadObject(source, MapFile(map), faults);
    const auto base = Take(sections, "TakesOver");
    if (base.IsNull())
        return sections;
    if (!base.AsText() || !std::ranges::count(others, *base.AsText()))
    {
        faults.Report("TakesOver", "a map that does not take over this one", base.ShortText());
        return {};
    }
    for (auto& section : ReadSections(source, *base.AsText(), others, faults))
        if (!std::ranges::count(sections, section.Name, &JsonMember::Name))
            sections.push_back(std::move(section));
    return sections;
}

// Reports unknown names, and numbers that would leave the tool without an end or a result.
class TextCheck
{
public:
    TextCheck(const MapText& map, const PropTable& table, const IContentFolder& source, MapFaults& faults)
        : _map(map),
          _table(table),
          _files(source.List()),
          _faults(faults)
    {}

    void Run()
    {
        CheckArea();
        CheckAll("Places", _map.Places);
        if (!_map.Coast.Points.empty())
        {
            _entry = "Coast";
            Check(_map.Coast);
        }
        CheckAll("Lakes", _map.Lakes);
        CheckAll("Rivers", _map.Rivers);
        CheckAll("Roads", _map.Roads);
        CheckAll("Regions", _map.Regions);
        CheckAll("Starts", _map.Starts);
        CheckAll("Buildings", _map.Buildings);
        CheckAll("Rows", _map.Rows);
        CheckAll("Props", _map.Props);
        CheckAll("Camps", _map.Camps);
        CheckAll("Markers", _map.Markers);
        CheckAll("Bushes", _map.Bushes);
        CheckAll("Scatter", _map.Scatter);
        CheckAll("Nodes", _map.Nodes);
    }

private:
    template <class Entry>
    void CheckAll(std::string_view section, const std::vector<Entry>& entries)
    {
        for (std::size_t i = 0; i < entries.size(); ++i)
        {
            _entry = EntryName(section, i);
            Check(entries[i]);
        }
    }

    void CheckArea()
    {
        auto isWhole = [](Vector2 corner) { return corner == glm::floor(corner); };
        const Vector2 lower = _map.Lower(), upper = _map.Upper();
        if (!isWhole(lower) || !isWhole(upper) || std::min(lower.x, lower.y) < 0 ||
            std::max(upper.x, upper.y) > WorldSize || std::min(_map.Size.x, _map.Size.y) < 1)
            _faults.Report("Size", Format("an area with whole corners from 0 to {0}", WorldSize),
                           PointText(lower) + " to " + PointText(upper));
        if (_map.Starts.empty())
            _faults.Report("Starts", "a start position", "none");
    }

    void Check(const PlaceText& place)
    {
        Locate("", {place.At});
        Expect(!place.Name.empty() && _map.FindPlace(place.Name) == &place, "a name of its own", place.Name);
    }

    void Check(const WaterText& water)
    {
        Locate(water.Place, water.Points);
        Expect(water.Points.size() >= 2, "a line", "one point or none");
    }

    void Check(const RoadText& road)
    {
        Locate(road.Place, road.Points);
        Expect(road.Points.size() >= 2, "a line", "one point or none");
        ExpectLayer(road.Ground);
    }

    void Check(const RegionText& region)
    {
        Locate(region.Place, Way(region.Discs.begin(), region.Discs.end()));
        Expect(_map.FindRegion(region.Name) == &region, "a name of its own", region.Name);
        if (!region.Ground.empty())
            ExpectLayer(region.Ground);
    }

    void Check(const StartText& start) { Locate(start.Place, {start.At}); }

    void Check(const PropText& prop)
    {
        Locate(prop.Place, prop.At);
        auto* kind = ExpectProp(prop.Prop);
        if (!kind)
            return;
        if (prop.Scale)
            Expect(*prop.Scale >= kind->Scale.x && *prop.Scale <= kind->Scale.y,
                   Format("a scale from {0} to {1}", kind->Scale.x, kind->Scale.y), Format("{0}", *prop.Scale));
        if (prop.Yaw && kind->Role == PropRole::Building)
            Expect(std::fmod(*prop.Yaw, 90.f) == 0, "a yaw of 0, 90, 180 or 270", Format("{0}", *prop.Yaw));
        if (prop.Holds.empty())
            return;
        Expect(kind->Role == PropRole::Building, "a building to hold something", prop.Prop);
        ExpectTable(prop.Holds);
    }

    void Check(const RowText& row)
    {
        Way points;
        for (auto& line : row.Lines)
            points.insert(points.end(), line.begin(), line.end());
        Locate(row.Place, points);
        Expect(!row.Props.empty(), "props", "none");
        for (auto& name : row.Props)
            if (auto* kind = ExpectProp(name))
                Expect((row.Every != 0 ? row.Every : kind->Box.x) >= 0.5f, "Every of at least 0.5 for " + name, "less");
    }

    void Check(const CampText& camp)
    {
        CheckSpots(camp);
        ExpectRange(camp.Monsters);
        ExpectTable(camp.Table);
    }

    void Check(const MarkerText& marker)
    {
        CheckSpots(marker);
        ExpectTable(marker.Table);

        Expect(!marker.Within || !marker.BySystem, "Within only for what is there from the start", "BySystem");

        // the match's start reads actors and loot, the stage spawners chests, monsters and loot
        if (marker.Kind == MarkerKind::Actor)
            Expect(!marker.BySystem, "a marker that is read", "an actor marker with BySystem");
        else if (marker.Kind != MarkerKind::Loot)
            Expect(marker.BySystem, "a marker that is read", "a chest or monster marker without BySystem");
    }

    void Check(const BushesText& bushes)
    {
        CheckSpots(bushes);
        ExpectRange(bushes.Bushes);
        if (auto* kind = ExpectProp(bushes.Prop))
            Expect(kind->Role == PropRole::Bush, "a bush", bushes.Prop);
    }

    void Check(const ScatterText& rule)
    {
        Locate("", {});
        Expect(&*std::ranges::find(_map.Scatter, rule.Name, &ScatterText::Name) == &rule, "a name of its own",
               rule.Name);
        Expect(rule.Density > 0 && rule.Density <= 100, "a density above 0, up to 100", Format("{0}", rule.Density));
        Expect(!rule.Props.empty(), "props", "none");
        for (auto& name : rule.Props)
            ExpectProp(name);
        for (auto* names : {&rule.In, &rule.NotIn})
            for (auto& name : *names)
                Expect(_map.FindRegion(name), "a region of the map", name);
    }

    void Check(const JsonValue& node)
    {
        if (auto* place = node.Find("place"))
            Locate(place->AsText() ? *place->AsText() : place->ShortText(), {});
    }

    void CheckSpots(const SpotsText& spots)
    {
        Locate(spots.Place, spots.At);
        Expect(!spots.Name.empty() || (spots.Count == 0 && !spots.Within), "a name for what is spread", "none");
        if (spots.Within)
            Expect(*spots.Within >= 15, "Within of at least 15", Format("{0}", *spots.Within));
    }

    // Adds to the entry's name where it is.
    void Locate(const std::string& place, const Way& points)
    {
        const Vector2 origin = _map.OriginOf(place);
        if (!points.empty() || origin != Vector2(0, 0))
            _entry += " at " + PointText(origin + (points.empty() ? Vector2(0, 0) : points.front()));
        if (!place.empty() && !_map.FindPlace(place))
            return Expect(false, "a place of the map", place);
        for (Vector2 point : points)
            Expect(Outline::Box(Vector2(WorldSize / 2), Vector2(WorldSize)).Distance(origin + point) <= 0,
                   "points in the world", PointText(origin + point));
    }

    const PropKind* ExpectProp(const std::string& name)
    {
        auto* kind = _table.FindProp(name);
        Expect(kind, "a prop of the table", name);
        return kind;
    }

    void ExpectLayer(const std::string& name) { Expect(_table.FindLayer(name) >= 0, "a ground of the table", name); }

    void ExpectTable(const std::string& name)
    {
        Expect(std::ranges::binary_search(_files, SpawnTableAddress(name) + std::string(ending)), "a spawn table",
               name);
    }

    void ExpectRange(std::array<std::int32_t, 2> range)
    {
        Expect(range[0] >= 1 && range[0] <= range[1] && range[1] <= 25, "numbers in order, from 1 to 25",
               Format("{0} and {1}", range[0], range[1]));
    }

    void Expect(bool holds, std::string expected, std::string found)
    {
        if (!holds)
            _faults.Report(_entry, std::move(expected), found.empty() ? "none" : std::move(found));
    }

    const MapText& _map;
    const PropTable& _table;
    const std::vector<std::string> _files;
    MapFaults& _faults;
    std::string _entry;
};

}

std::string MapFile(std::string_view map) { return Format("{0}{1}{2}", mapFolder, map, ending); }

std::string SpawnTableAddress(std::string_view table) { return Format("Preloaded/Config/Spawns/{0}", table); }

std::vector<std::string> ListMaps(const IContentFolder& source)
{
    std::vector<std::string> maps;
    for (auto& file : source.List())
        if (file.starts_with(mapFolder) && file.ends_with(ending) && file != PropTableFile)
            maps.push_back(file.substr(mapFolder.size(), file.size() - mapFolder.size() - ending.size()));
    return maps;
}

PropTable ReadPropTable(const IContentFolder& source, MapFaults& faults)
{
    PropTable table;
    ValueReader(faults.Receiver())
        .Read(&table, *TypePointer<PropTable>, ReadObject(source, std::string(PropTableFile), faults),
              FilePlace(PropTableFile));
    return table;
}

JsonValue::Object ReadSections(const IContentFolder& source, std::string_view map, MapFaults& faults)
{
    return ReadSections(source, map, ListMaps(source), faults);
}

MapText ReadMapText(JsonValue::Object sections, const PropTable& table, const IContentFolder& source, MapFaults& faults)
{
    MapText map;
    if (auto nodes = Take(sections, "Nodes"); nodes.AsArray())
        map.Nodes = std::move(*nodes.AsArray());
    else if (!nodes.IsNull())
        faults.Report("Nodes", "a list of nodes", nodes.ShortText());

    ValueReader(faults.Receiver()).Read(&map, *TypePointer<MapText>, std::move(sections), FilePlace(faults.File()));
    if (!faults.Any())
        TextCheck(map, table, source, faults).Run();
    return map;
}

}
