/*
 * Turns a folder's paths into the ordered catalogue of authored files, and that catalogue into
 * JSON and back. ListContent reads the rules first, then filters the paths by extension and name,
 * applies the rules to each file and drops tool inputs. Mistakes in authored files go to the fault
 * receiver and the listing goes on, while a wrong finished catalogue throws. ContentList keeps its
 * files sorted with an index by address, which is rebuilt whenever the files change.
 */
#include "engine/assets/content_list.h"

#include "engine/assets/json.h"
#include "engine/assets/value_reader.h"
#include "engine/assets/value_writer.h"
#include "engine/base/error.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <set>

namespace Lib::Engine
{

namespace
{

// Files with this label are no content: a tool reads them and makes some.
constexpr std::string_view toolInputLabel = "ToolInput";

// Names are parts of references, which give these characters a meaning.
bool IsGoodName(std::string_view path)
{
    // Bytes from 0x80 up fail whether char is signed or not: they are either negative or above
    // '~'.
    return std::ranges::all_of(path, [](char c) { return c >= ' ' && c <= '~' && c != ':' && c != '['; });
}

// An absent file is an empty list.
template <class T>
std::vector<T> ReadList(const IContentFolder& folder, const char* path, const FaultReceiver& faults)
{
    std::vector<T> list;
    try
    {
        // The text is fetched and parsed before Read begins, so an absent file or broken JSON
        // leaves the list empty.
        ValueReader(faults).Read(&list, *TypePointer<std::vector<T>>, ParseJson(folder.Read(path)), FilePlace(path));
    }
    catch (const FileNotFoundError&)
    {}
    catch (const FormatError& error)
    {
        faults({path, "", "a list", error.Message()});
    }
    return list;
}

void Apply(const std::vector<CatalogueRule>& rules, ContentFile& file)
{
    for (auto& rule : rules)
    {
        // Rules run in file order and all that match take part. With "Preloaded" giving bundle "A"
        // and a later "Preloaded/UI" giving "B", a file in Preloaded/UI ends in "B" with the
        // labels of both. A rule without a bundle leaves the earlier one in place.
        if (!rule.Covers(file.Path()))
            continue;
        for (auto& label : rule.Labels)
            if (std::ranges::find(file.Labels, label) == file.Labels.end())
                file.Labels.push_back(label);
        if (!rule.Bundle.empty())
            file.Bundle = rule.Bundle;
    }
}

}

std::optional<ContentKind> ContentKindOf(std::string_view path)
{
    // Without a dot rfind gives npos, which substr would answer with an exception; the minimum
    // turns it into an empty extension. A dot in a folder name only, as in "a.b/c", gives ".b/c"
    // and so no kind.
    const auto extension = path.substr(std::min(path.rfind('.'), path.size()));
    if (extension == ".asset")
        return ContentKind::Asset;
    if (extension == ".blueprint")
        return ContentKind::Blueprint;
    if (extension == ".scene")
        return ContentKind::Scene;
    return {};
}

ContentList::ContentList(std::vector<ContentFile> files) : _files(std::move(files)) { Sort(); }

void ContentList::Sort()
{
    // The index holds positions in _files, so it is valid only for this order and has to be built
    // after the sort. If two files share an address, emplace keeps the one with the lower id.
    std::ranges::sort(_files, {}, &ContentFile::Id);
    _byAddress.clear();
    for (std::size_t i = 0; i < _files.size(); ++i)
        _byAddress.emplace(_files[i].Address, i);
}

void ContentList::Add(ContentFile file)
{
    _files.push_back(std::move(file));
    Sort();
}

const ContentFile* ContentList::Find(std::string_view address) const
{
    auto found = _byAddress.find(std::string(address));
    return found != _byAddress.end() ? &_files[found->second] : nullptr;
}

std::string ContentList::ToText() const
{
    ValueWriter writer(Defaults::LeaveOut);
    return WriteJson(writer.Write(&_files, *TypePointer<std::vector<ContentFile>>), JsonLayout::Readable);
}

ContentList ContentList::FromText(std::string_view text)
{
    std::vector<ContentFile> files;
    // The receiver throws, so reading stops at the first fault and no half-read catalogue gets
    // out.
    ValueReader reader([](const ContentFault& fault) { throw FormatError(fault.Text()); });
    reader.Read(&files, *TypePointer<std::vector<ContentFile>>, ParseJson(text), FilePlace("the catalogue"));
    return ContentList(std::move(files));
}

bool CatalogueRule::Covers(std::string_view path) const
{
    if (Folder.empty())
        return true;
    // "Preloaded/UI" covers "Preloaded/UI/Row.blueprint" and "Preloaded/UI.asset", but not
    // "Preloaded/UIExtra/Row.asset". The size is tested first because the next character is read
    // after it.
    return path.starts_with(Folder) && path.size() > Folder.size() &&
           (path[Folder.size()] == '/' || path[Folder.size()] == '.');
}

std::vector<CatalogueRule> ReadCatalogueRules(const IContentFolder& folder, const FaultReceiver& faults)
{
    return ReadList<CatalogueRule>(folder, CatalogueFile, faults);
}

std::vector<PackDescription> ReadPackDescriptions(const IContentFolder& folder, const FaultReceiver& faults)
{
    return ReadList<PackDescription>(folder, PackListFile, faults);
}

ContentList ListContent(const IContentFolder& folder, const FaultReceiver& faults)
{
    std::vector<ContentFile> files;
    std::set<std::string> addresses;
    const auto rules = ReadCatalogueRules(folder, faults);
    for (auto& path : folder.List())
    {
        auto kind = ContentKindOf(path);
        if (!kind)
            continue;
        if (!IsGoodName(path))
        {
            faults({path, "", "a name of ASCII characters without : and [", "another one"});
            continue;
        }
        ContentFile file;
        file.Id = std::string(ContentFile::IdPrefix) + path;
        file.Address = path.substr(0, path.rfind('.'));
        file.Kind = *kind;
        // List is sorted, so of "Row.asset" and "Row.blueprint" the first stays and the second is
        // the fault. The address is taken before labels are known, so a tool input also blocks its
        // name for others.
        if (!addresses.insert(file.Address).second)
        {
            faults({path, "", "one file of this name", "another one with a different extension"});
            continue;
        }
        Apply(rules, file);
        if (std::ranges::count(file.Labels, toolInputLabel) == 0)
            files.push_back(std::move(file));
    }
    return ContentList(std::move(files));
}

void Describe(EnumBuilder<ContentKind>& values) { values.Define({VALUE(Asset), VALUE(Blueprint), VALUE(Scene)}); }

void ContentFile::Describe(TypeBuilder<ContentFile>& type)
{
    type.Define({FIELD(Id), FIELD(Address), FIELD(Kind), FIELD(Class), FIELD(Labels), FIELD(Bundle)});
}

void CatalogueRule::Describe(TypeBuilder<CatalogueRule>& type)
{
    type.Define({FIELD(Folder, .Json = "folder"), FIELD(Labels, .Json = "labels"), FIELD(Bundle, .Json = "bundle")});
}

}
