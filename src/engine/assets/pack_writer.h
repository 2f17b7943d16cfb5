#pragma once

#include "engine/assets/content_list.h"
#include "engine/assets/content_pack.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

class AssetStore;

// The part of the content step that puts files into packs, as packs.json says.
class PackWriter
{
public:
    PackWriter(const IContentFolder& source, FaultReceiver faults);

    // False for a file that stays open.
    bool Take(const ContentFile& file, const std::string& text);

    // Paths and bytes of the packs and of their list. A file outside of packs must not refer into one.
    std::map<std::string, std::string> Write(const AssetStore& store);

    // a file that an earlier build may have left
    static bool IsOurs(std::string_view path);

private:
    struct Pack
    {
        PackDescription Description;
        PackFiles Files;
    };

    // none for files that stay open
    Pack* Find(const std::string& name);

    void FindDependencies(const AssetStore& store);
    void AddDependency(const ContentFile& file, const ContentFile& target);
    static void Add(Pack& pack, const std::string& dependency);

    FaultReceiver _faults;
    std::vector<Pack> _packs;
};

}
