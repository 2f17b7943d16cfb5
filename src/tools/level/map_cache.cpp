#include "tools/level/map_cache.h"

#include "battle/match/ground/graph_files.h"
#include "engine/assets/value_reader.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "tools/level/json_writing.h"

#include <algorithm>
#include <map_makers.h>

namespace App::Level
{

using namespace Lib::Engine;
using Pathfinding::GraphFiles;

namespace
{

constexpr std::string_view folder = "Cache/Maps/";

// With an ending of its own: the content step removes the scenes and assets that it didn't write.
std::string PathOf(std::string_view map, std::string_view file) { return Format("{0}{1}/{2}.kept", folder, map, file); }

std::string ReportPath(std::string_view map) { return PathOf(map, "Report"); }

}

std::string MapCache::KeyOf(std::initializer_list<std::string_view> texts)
{
    auto hash = HashOf(mapMakers);
    for (auto text : texts)
        hash = HashOf(text, hash);
    return std::to_string(hash);
}

std::optional<MadeMap> MapCache::Find(const std::string& map, const std::string& key) const
{
    try
    {
        MadeMap made;
        ValueReader([](const ContentFault& fault) {
            throw FormatError(fault.Text());
        }).Read(&made.Report, *TypePointer<MapReport>, ParseJson(_build.Read(ReportPath(map))), FilePlace(map));
        if (made.Report.Key != key)
            return {};
        for (auto& file : made.Report.Files)
            made.Files.Files[file] = _build.Read(PathOf(map, file));
        return made;
    }
    catch (const Error&)
    {
        return {};
    }
}

// The report goes first and comes back last, so that it never vouches for other files.
void MapCache::Keep(const MadeMap& made)
{
    auto& map = made.Report.Map;
    _build.Delete(ReportPath(map));
    for (auto& [file, bytes] : made.Files.Files)
        _build.Write(PathOf(map, file), bytes);
    _build.Write(ReportPath(map), WriteJson(JsonOf(made.Report), JsonLayout::Compact));
}

void MapCache::ForgetAllBut(std::span<const std::string> maps)
{
    for (auto& path : _build.List())
    {
        auto owns = [&](const std::string& map) {
            const GraphFiles graph(GraphFiles::SHIPPED_FOLDER, map);
            return path.starts_with(Format("{0}{1}/", folder, map)) || path == graph.HashPath ||
                   path == graph.GridPath || path == graph.JumpPath;
        };
        if ((path.starts_with(folder) || IsGraphFile(path)) && std::ranges::none_of(maps, owns))
            _build.Delete(path);
    }
}

bool IsGraphFile(std::string_view path) { return path.starts_with(Format("{0}/", GraphFiles::SHIPPED_FOLDER)); }

}
