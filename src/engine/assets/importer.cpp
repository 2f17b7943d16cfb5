#include "engine/assets/importer.h"

#include "engine/assets/value_reader.h"
#include "engine/base/error.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

std::vector<Importer>& AllImporters()
{
    static auto& importers = *new std::vector<Importer>;
    return importers;
}

}

const char* EndingOf(ContentKind kind)
{
    return kind == ContentKind::Asset ? ".asset" : kind == ContentKind::Blueprint ? ".blueprint" : ".scene";
}

void Importers::Add(Importer importer)
{
    std::erase_if(AllImporters(),
                  [&](auto& known) { return known.Ending == importer.Ending && known.Folder == importer.Folder; });
    AllImporters().push_back(std::move(importer));
}

const Importer* Importers::Find(std::string_view path)
{
    for (auto& importer : AllImporters())
        if (path.ends_with(importer.Ending) && (importer.Folder.empty() || path.starts_with(importer.Folder + "/")))
            return &importer;
    return nullptr;
}

SourceFile::SourceFile(const IContentFolder& folder, const std::vector<std::string>& paths, std::string path,
                       const Importer& importer, FaultReceiver faults)
    : _folder(folder),
      _paths(paths),
      _path(std::move(path)),
      _address(_path.substr(0, _path.size() - importer.Ending.size())),
      _faults(std::move(faults))
{
    _bytes = Include(_path);
}

const std::string* SourceFile::Include(const std::string& path)
{
    if (auto known = _read.find(path); known != _read.end())
        return &known->second;

    // a source names the path, so it must not lead out of the content
    if (!std::ranges::binary_search(_paths, path))
        return nullptr;

    auto& bytes = _read.emplace(path, _folder.Read(path)).first->second;
    _hash.Add(path);
    _hash.Add(bytes);
    return &bytes;
}

void SourceFile::ReadSettings(void* settings, const TypeInfo& type)
{
    const auto path = _address + ".import";
    auto* text = Include(path);
    if (!text)
        return;
    try
    {
        ValueReader reader([this](const ContentFault& fault) { Report(fault); });
        reader.Read(settings, type, ParseJson(*text), FilePlace(path));
    }
    catch (const FormatError& error)
    {
        Report(path, 0, "a JSON text", error.Message());
    }
}

void SourceFile::Report(const std::string& file, int line, std::string expected, std::string found)
{
    Report(FaultAtLine(file, line, std::move(expected), std::move(found)));
}

void SourceFile::Report(const ContentFault& fault)
{
    _hasFaults = true;
    _faults(fault);
}

void SourceFile::Give(std::string address, ContentKind kind, const JsonValue& text)
{
    _given.emplace_back(std::move(address) + EndingOf(kind), WriteJson(text, JsonLayout::Compact));
}

void SourceFile::GiveAsset(std::string_view className, JsonValue::Object members)
{
    members.insert(members.begin(), {"$type", className});
    Give(_address, ContentKind::Asset, std::move(members));
}

ContentFault FaultAtLine(std::string file, int line, std::string expected, std::string found)
{
    return {std::move(file), line > 0 ? "line " + std::to_string(line) : "", std::move(expected), std::move(found)};
}

}
