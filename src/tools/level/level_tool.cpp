#include "tools/level/level_tool.h"

#include "tools/level/content_fit.h"
#include "tools/level/map_cache.h"
#include "tools/level/map_reading.h"
#include "tools/level/prop_models.h"
#include "tools/level/register_types.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

// The authored files and, beside them, those that the tool made.
class SourceWithMaps final : public IContentFolder
{
public:
    explicit SourceWithMaps(IContentFolder& authored) : _authored(authored) {}

    MemoryFolder Made;

    std::vector<std::string> List() const override
    {
        std::vector<std::string> paths;
        std::ranges::set_union(_authored.List(), Made.List(), std::back_inserter(paths));
        return paths;
    }

    std::string Read(const std::string& path) const override
    {
        return Made.Files.contains(path) ? Made.Read(path) : _authored.Read(path);
    }

    void Write(const std::string& path, std::string_view text) override { _authored.Write(path, text); }
    void Delete(const std::string& path) override { _authored.Delete(path); }

private:
    IContentFolder& _authored;
};

class LevelTool
{
public:
    LevelTool(IContentFolder& source, IContentFolder& build, const LevelOptions& level)
        : Sources(std::make_unique<SourceWithMaps>(source)),
          _source(source),
          _build(build),
          _cache(build),
          _level(level)
    {}

    std::unique_ptr<SourceWithMaps> Sources;
    PropTable Table;
    std::vector<MapReport> Reports;
    std::vector<std::string> Faults;
    int Bakes = 0;

    void Run(const ContentBuildOptions& options)
    {
        const auto maps = ListMaps(_source);
        if (maps.empty())
            return;

        MapFaults tableFaults{std::string(PropTableFile)};
        Table = ReadPropTable(_source, tableFaults);
        _props = ReadPropParts(Table, _source, options, tableFaults);
        Faults = tableFaults.Texts();
        if (tableFaults.Any())
            return;

        for (auto& map : maps)
        {
            MapFaults faults(MapFile(map));
            if (auto made = FindOrMake(map, faults))
                Deliver(std::move(*made), faults);
            Faults.insert(Faults.end(), faults.Texts().begin(), faults.Texts().end());
        }
    }

private:
    std::optional<MadeMap> FindOrMake(const std::string& map, MapFaults& faults)
    {
        const auto sections = ReadSections(_source, map, faults);
        const auto text = ReadMapText(sections, Table, _source, faults);
        if (faults.Any())
            return {};

        const auto key =
            MapCache::KeyOf({WriteJson(sections, JsonLayout::Compact), _source.Read(std::string(PropTableFile)),
                             _props.Text, _source.Read(ProjectFile)});
        if (auto kept = _level.Show ? std::nullopt : _cache.Find(map, key))
            return kept;

        ++Bakes;
        auto made = MakeMap(map, text, Table, _props, _source, _level, faults);
        made.Report.Map = map;
        made.Report.Key = key;
        made.Report.Files = made.Files.List();
        if (!faults.Any())
            _cache.Keep(made);
        return made;
    }

    void Deliver(MadeMap made, MapFaults& faults)
    {
        const auto authored = _source.List();
        for (auto& [path, bytes] : made.Files.Files)
            if (std::ranges::binary_search(authored, path))
                faults.Report("", "that only the level tool writes " + path, "a file of this name");
            else if (IsGraphFile(path))
                _build.Write(path, bytes);
            else
                Sources->Made.Files[path] = std::move(bytes);
        Reports.push_back(std::move(made.Report));
    }

    IContentFolder& _source;
    IContentFolder& _build;
    MapCache _cache;
    const LevelOptions& _level;
    PropParts _props;
};

}

ContentBuild BuildContentWithMaps(IContentFolder& source, IContentFolder& build, const ContentBuildOptions& options,
                                  const LevelOptions& level)
{
    RegisterLevelTypes();
    LevelTool tool(source, build, level);
    tool.Run(options);

    auto withMaps = options;
    withMaps.IsMade = [&made = tool.Sources->Made.Files](auto& path) { return made.contains(path); };
    auto result = BuildContent(*tool.Sources, build, withMaps);
    MapCache(build).ForgetAllBut(ListMaps(source));
    result.Source = std::move(tool.Sources);
    result.Bakes += tool.Bakes;
    std::ranges::move(CheckFit(tool.Reports, *result.Store), std::back_inserter(tool.Faults));
    if (options.WithBakes)
        std::ranges::move(CheckPropModels(tool.Table, *result.Store, build), std::back_inserter(tool.Faults));
    result.Faults.insert(result.Faults.begin(), tool.Faults.begin(), tool.Faults.end());
    return result;
}

}
