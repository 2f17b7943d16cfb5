#pragma once

#include "tools/level/map_making.h"

#include <optional>

namespace App::Level
{

// Of the files of a map only these are no sources of the content step.
bool IsGraphFile(std::string_view path);

// Keeps made maps in the build, below Cache/Maps/.
class MapCache
{
public:
    explicit MapCache(Lib::Engine::IContentFolder& build) : _build(build) {}

    // Of the tool's own code and these texts.
    static std::string KeyOf(std::initializer_list<std::string_view> texts);

    // none unless it is there whole, and was made with this key
    std::optional<MadeMap> Find(const std::string& map, const std::string& key) const;

    void Keep(const MadeMap& made);

    // Also removes their graphs from the build.
    void ForgetAllBut(std::span<const std::string> maps);

private:
    Lib::Engine::IContentFolder& _build;
};

}
