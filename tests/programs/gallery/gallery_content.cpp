#include "tests/programs/gallery/gallery_content.h"

#include "content_step.h"
#include "engine/assets/importer.h"
#include "engine/assets/pack_writer.h"
#include "engine/base/nearest_names.h"
#include "engine/scene/start_content.h"
#include "start_up.h"

#include <fmt/ranges.h>

namespace Gallery
{

namespace
{

// The built content, and beside it files that exist for this run only.
class BuildWithCopies : public DiskFolder
{
public:
    explicit BuildWithCopies(std::filesystem::path root)
        : DiskFolder(std::move(root)),
          _list(ContentList::FromText(DiskFolder::Read(CatalogueFile)))
    {}

    const ContentList& Files() const { return _list; }

    // A blueprint that uses this one, with overrides. A scene's roots become the children of such a blueprint.
    std::string AddChangedCopy(ContentFile file, const JsonValue::Object& sets)
    {
        const auto address = "Changed/" + file.Address;
        if (file.Kind == ContentKind::Blueprint)
            return Add(address, file.Kind, JsonValue::Object{{"use", file.Address}, {"set", sets}});
        if (file.Kind != ContentKind::Scene)
            throw ArgumentError("--set is for blueprints and scenes, not for " + file.Address);

        auto scene = ParseJson(ReadBuilt(file));
        for (auto& [name, value] : *scene.AsObject())
            if (name == "roots")
            {
                auto roots = Add(address + "/Roots", ContentKind::Blueprint, JsonValue::Object{{"children", value}});
                value = JsonValue::Array{JsonValue::Object{{"use", roots}, {"set", sets}}};
            }
        return Add(address, file.Kind, scene);
    }

    std::string Read(const std::string& path) const override
    {
        if (path == CatalogueFile)
            return _list.ToText();
        auto added = _added.find(path);
        return added != _added.end() ? added->second : DiskFolder::Read(path);
    }

private:
    std::string ReadBuilt(const ContentFile& file) const
    {
        for (auto& pack : ReadPackDescriptions(*this, [](auto&) {}))
            if (auto opened = PackFile::Open(Root() / PackWriter::PackFolder / pack.Id))
                if (auto text = opened->Read(file.Path()))
                    return *text;
        return Read(file.Path());
    }

    std::string Add(const std::string& address, ContentKind kind, const JsonValue& text)
    {
        ContentFile file;
        file.Id = std::string(ContentFile::IdPrefix) + address + EndingOf(kind);
        file.Address = address;
        file.Kind = kind;
        if (_added.emplace(file.Path(), WriteJson(text, JsonLayout::Compact)).second)
            _list.Add(file);
        return address;
    }

    ContentList _list;
    std::map<std::string, std::string> _added;
};

// Answers the folder of the game's own build, so that nothing is baked twice.
std::filesystem::path BuildWhatChanged()
{
    auto folder = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "data";
    if (!std::filesystem::exists("content"))
        throw FileNotFoundError("there is no folder content/ here: start it in the project's folder");
    DiskFolder source("content"), build(folder);
    const auto result = RunContentStep(source, build);
    if (!result.Faults.empty())
        throw FormatError(fmt::format("the content has faults:\n{}", fmt::join(result.Faults, "\n")));
    return folder;
}

// The file of this address, or else all that can be shown in the folder of this name.
std::vector<ContentFile> FilesAt(const ContentList& content, const std::string& address)
{
    if (auto* file = content.Find(address))
    {
        if (!KindOf(*file))
            throw ArgumentError(address + " is a " + file->Class + ", which has no picture");
        return {*file};
    }

    const auto folder = address.ends_with('/') ? address : address + "/";
    std::vector<ContentFile> inside;
    std::vector<std::string> others;
    for (auto& file : content.Files())
        if (KindOf(file) && file.Address.starts_with(folder))
            inside.push_back(file);
        else if (KindOf(file))
            others.push_back(file.Address);
    if (inside.empty())
        throw ArgumentError(fmt::format("nothing to show at {}. Nearest: {}", address,
                                        fmt::join(NearestNames(address, others, 3), ", ")));
    return inside;
}

}

std::vector<ShownFile> StartGalleryContent(const Options& options)
{
    auto build = std::make_unique<BuildWithCopies>(options.Build.empty() ? BuildWhatChanged().string() : options.Build);
    std::vector<ShownFile> shown;
    for (auto& address : options.Addresses)
        for (auto& file : FilesAt(build->Files(), address))
            shown.push_back({file, file.Address});
    if (!options.Sets.empty())
        for (auto& file : shown)
            file.AddressToLoad = build->AddChangedCopy(file.File, options.Sets);

    ContinueWithContent(StartContent(std::move(build), FileForm::Build));
    return shown;
}

}
