#include "engine/assets/imported_content.h"

#include "engine/assets/importer.h"
#include "engine/base/error.h"
#include "engine/base/error_message.h"

#include <algorithm>

namespace Lib::Engine
{

static std::string AddressOf(const std::string& path) { return path.substr(0, path.rfind('.')); }

ImportedContent::ImportedContent(IContentFolder& folder, const FaultReceiver& faults) : _folder(folder)
{
    const auto paths = folder.List();
    std::map<std::string, std::string> owners; // the file behind each address
    for (auto& path : paths)
        if (ContentKindOf(path) && !Importers::Find(path))
            owners.emplace(AddressOf(path), path);

    for (auto& path : paths)
        if (auto* importer = Importers::Find(path))
            try
            {
                SourceFile source(folder, paths, path, *importer, faults);
                importer->Describe(source);
                Take(source, owners);
            }
            catch (...)
            {
                faults({path, "", "a readable " + importer->Ending + " file", MessageOf(std::current_exception())});
            }
}

void ImportedContent::Take(SourceFile& source, std::map<std::string, std::string>& owners)
{
    for (auto& [path, text] : source._given)
    {
        auto [owner, isNew] = owners.emplace(AddressOf(path), source.Path());
        if (isNew)
            _given[path] = {std::move(text), _sources.size()};
        else
            source.Report(source.Path(), 0, "one file for the address " + owner->first, "also " + owner->second);
    }
    if (source._hasFaults)
        source._steps.clear();
    _sources.push_back({source.Path(), source._hash, std::move(source._steps)});
}

const ImportedContent::Source* ImportedContent::SourceOf(const std::string& path) const
{
    auto found = _given.find(path);
    return found != _given.end() ? &_sources[found->second.Source] : nullptr;
}

std::vector<std::string> ImportedContent::List() const
{
    auto paths = _folder.List();
    std::erase_if(paths, [](auto& path) { return Importers::Find(path) != nullptr; });
    for (auto& [path, given] : _given)
        paths.push_back(path);
    std::ranges::sort(paths);
    return paths;
}

std::string ImportedContent::Read(const std::string& path) const
{
    auto found = _given.find(path);
    return found != _given.end() ? found->second.Text : _folder.Read(path);
}

void ImportedContent::Write(const std::string& path, std::string_view text)
{
    if (auto* source = SourceOf(path))
        throw InvalidOperationError(path + " is made from " + source->Path + ": change that.");
    _folder.Write(path, text);
}

}
