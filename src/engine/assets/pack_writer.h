#pragma once

#include "engine/assets/content_list.h"
#include "engine/assets/pack_file.h"

#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

class AssetStore;

// A build whose files end up in packs, as the source's packs.json and catalogue.json say.
//
// The content step writes into it as into any folder. What belongs to a pack waits in the build's cache, where the next
// run finds its bakes again.
class PackWriter final : public IContentFolder
{
public:
    static constexpr std::string_view PackFolder = "Packs/";
    static constexpr std::string_view CacheFolder = "Cache/";

    // The build must outlive it.
    PackWriter(const IContentFolder& source, IContentFolder& build, PackForm form);

    std::vector<std::string> List() const override;
    std::string Read(const std::string& path) const override { return _build.Read(PlaceOf(path)); }
    void Write(const std::string& path, std::string_view text) override { _build.Write(PlaceOf(path), text); }
    void Delete(const std::string& path) override { _build.Delete(PlaceOf(path)); }

    // Writes the packs and their list, and answers all faults. An open file must not refer into a pack, nor a pack that
    // states its dependencies into any other.
    std::vector<std::string> Finish(const AssetStore& store);

private:
    struct Pack
    {
        PackDescription Description;
        std::vector<std::string> Allowed;
    };

    // none for files that stay open
    const Pack* PackOf(std::string_view path) const;
    Pack* Find(const std::string& name);
    std::string PlaceOf(const std::string& path) const;
    void MoveWhatChangedSides();

    void FindDependencies(const AssetStore& store);
    void AddDependency(const ContentFile& file, const ContentFile& target);
    static void Add(Pack& pack, const std::string& dependency);
    std::string WritePackFile(Pack& pack, const std::vector<std::string>& paths);
    void Report(const ContentFault& fault);

    IContentFolder& _build;
    PackForm _form;
    std::vector<std::string> _faults;
    std::vector<CatalogueRule> _rules;
    std::vector<Pack> _packs;
};

}
