/*
 * Decides whether an earlier content run can be reused, by one digest over program, source and
 * build folder. The inputs are digested once at construction, while the build folder is listed
 * anew for every stamp. Keep stores the stamp with the run's words behind it, and Find cuts it off
 * again if it still matches.
 */
#include "engine/assets/build_record.h"

#include "engine/assets/digest.h"
#include "engine/assets/pack_writer.h"
#include "engine/base/files.h"

#include <fmt/format.h>

namespace Lib::Engine
{

BuildRecord::BuildRecord(const IContentFolder& source, std::string_view program, std::filesystem::path build)
    : _inputs(DigestOf(program)),
      _build(std::move(build)),
      _place(_build / PackWriter::CacheFolder / "LastRun.kept")
{
    for (auto& path : source.List())
        _inputs += DigestOf(path) + DigestOf(source.Read(path));
}

// Of the inputs, and of what now lies in the build.
std::string BuildRecord::Stamp() const
{
    auto all = _inputs;
    // The record itself lies in the cache folder, so counting that folder would make each Keep
    // spoil its own stamp.
    for (auto& path : DiskFolder(_build).List())
        if (!path.starts_with(PackWriter::CacheFolder))
            all += fmt::format("{} {} {}\n", path, std::filesystem::file_size(_build / path),
                               std::filesystem::last_write_time(_build / path).time_since_epoch().count());
    return DigestOf(all) + '\n';
}

std::optional<std::string> BuildRecord::Find() const
{
    if (!Files::Exists(_place))
        return {};
    const auto record = Files::ReadText(_place), stamp = Stamp();
    return record.starts_with(stamp) ? std::optional(record.substr(stamp.size())) : std::nullopt;
}

void BuildRecord::Forget() const { Files::Delete(_place); }

void BuildRecord::Keep(std::string_view words) const
{
    Files::CreateFolder(_place.parent_path());
    Files::WriteWhole(_place, Stamp() + std::string(words));
}

}
