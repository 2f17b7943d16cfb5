#pragma once

#include "engine/assets/asset_location.h"
#include "engine/assets/content_fault.h"
#include "engine/assets/content_folder.h"
#include "engine/describe/forward.h"

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Lib::Engine
{

// The lists beside the authored data. The content step writes its own ones under the same names.
inline constexpr const char* CatalogueFile = "catalogue.json";
inline constexpr const char* PackListFile = "packs.json";

enum class ContentKind
{
    Asset,
    Blueprint, // a template: one tree of nodes
    Scene,
};
void Describe(EnumBuilder<ContentKind>& values);

// None for a file that holds no authored data, as pictures and sounds.
std::optional<ContentKind> ContentKindOf(std::string_view path);

// One file of authored data.
struct ContentFile
{
    std::string Id;      // "Assets/Preloaded/UI/Row.blueprint"
    std::string Address; // "Preloaded/UI/Row": what references and loads call it
    ContentKind Kind = ContentKind::Asset;
    std::string Class; // of its main object; known after the content step
    std::vector<std::string> Labels;
    std::string Bundle;

    // relative to the content folder
    std::string Path() const { return Id.substr(IdPrefix.size()); }

    // the last part of the address, which the main object bears
    std::string Name() const { return Address.substr(Address.rfind('/') + 1); }

    static constexpr std::string_view IdPrefix = "Assets/";

    static void Describe(TypeBuilder<ContentFile>& type);
};

// A line of content/catalogue.json.
struct CatalogueRule
{
    std::string Folder; // "Preloaded/UI", or the address of one file; empty: all files
    std::vector<std::string> Labels;
    std::string Bundle;

    // by its path; what is baked for a file goes with it
    bool Covers(std::string_view path) const;

    static void Describe(TypeBuilder<CatalogueRule>& type);
};

// All files of authored data, ordered by internal id, compared by code unit: positions in it are the
// same on every machine.
class ContentList
{
public:
    ContentList() = default;
    explicit ContentList(std::vector<ContentFile> files);

    const std::vector<ContentFile>& Files() const { return _files; }

    // pointers and positions from before are no longer valid
    void Add(ContentFile file);

    // none for an unknown address
    const ContentFile* Find(std::string_view address) const;

    // as the build's catalogue.json; a wrong text is a FormatError
    std::string ToText() const;
    static ContentList FromText(std::string_view text);

private:
    void Sort();

    std::vector<ContentFile> _files;
    std::unordered_map<std::string, std::size_t> _byAddress;
};

// Those of an authored folder's catalogue.json; none without it.
std::vector<CatalogueRule> ReadCatalogueRules(const IContentFolder& folder, const FaultReceiver& faults);

// Those of the folder's packs.json; none without it.
std::vector<PackDescription> ReadPackDescriptions(const IContentFolder& folder, const FaultReceiver& faults);

// Lists the folder's files of the three kinds. Labels and bundles come from its catalogue.json: rules per
// folder, of which later ones win for the bundle, while labels add up.
ContentList ListContent(const IContentFolder& folder, const FaultReceiver& faults);

}
