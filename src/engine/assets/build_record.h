#pragma once

#include "engine/assets/content_folder.h"

#include <optional>

namespace Lib::Engine
{

// What the content step remembers of its last run, so that it needn't repeat itself.
//
// - A stale build is worse than a slow step: every byte of the source counts, and that the build's files are still as
//   the run left them, by size and time. Only the step's own memory in Cache/ may change.
// - Two runs must not write one build at the same time.
class BuildRecord
{
public:
    // `program` tells the programs apart that might make something else of the same source.
    BuildRecord(const IContentFolder& source, std::string_view program, std::filesystem::path build);

    // What that run had to say; none if anything has changed since.
    std::optional<std::string> Find() const;

    // before a run that may be broken off
    void Forget() const;

    void Keep(std::string_view words) const;

private:
    std::string Stamp() const;

    std::string _inputs;
    std::filesystem::path _build;
    std::filesystem::path _place;
};

}
