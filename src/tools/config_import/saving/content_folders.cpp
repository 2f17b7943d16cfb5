/*
 * Lists the content with its import files, lays changes over a folder in memory, and puts finished
 * texts on disk. WriteTogether resolves each path through PlaceInside, so no draft is opened
 * before its path has been checked. Renaming starts only when all drafts are complete.
 */
#include "tools/config_import/saving/content_folders.h"

#include "tools/config_import/import_utils.h"

#include <fstream>

namespace App::ConfigImport
{

namespace fs = std::filesystem;

using namespace Lib::Engine;

ContentList ListWithImports(const IContentFolder& content, const FaultReceiver& faults)
{
    MemoryFolder imports;
    for (auto& path : content.List())
        if (path.starts_with(ImportFolder))
            imports.Write(path, "");

    const auto game = ListContent(content, faults), own = ListContent(imports, faults);
    std::vector<ContentFile> files(own.Files().begin(), own.Files().end());
    std::ranges::copy_if(game.Files(), std::back_inserter(files),
                         [](auto& file) { return !file.Address.starts_with(ImportFolder); });
    return ContentList(std::move(files));
}

std::vector<std::string> DraftFolder::List() const
{
    // The set names a path once that is both in the base and changed, and sorts the list.
    const auto listed = _base.List();
    std::set<std::string> paths(listed.begin(), listed.end());
    for (auto& [path, text] : _changes)
        paths.insert(path);
    return {paths.begin(), paths.end()};
}

std::string DraftFolder::Read(const std::string& path) const
{
    auto change = _changes.find(path);
    return change == _changes.end() ? _base.Read(path) : change->second;
}

fs::path PlaceInside(const fs::path& folder, const std::string& path)
{
    const fs::path relative(path), root = fs::canonical(folder);
    auto place = fs::weakly_canonical(root / relative);
    // Compared step by step, not as text: for the root /data/content, /data/content2 differs in
    // its last step and is outside.
    bool staysInside = std::ranges::mismatch(root, place).in1 == root.end();
    if (relative.is_absolute() || std::ranges::count(relative, fs::path("..")) > 0 || !staysInside)
        throw ImportError(path + " lies outside the content");
    return place;
}

void WriteTogether(const fs::path& folder, const std::map<std::string, std::string>& texts)
{
    constexpr auto Suffix = ".new";

    // whatever happens, none of them is left
    struct Drafts : std::vector<fs::path>
    {
        ~Drafts()
        {
            std::error_code ignored;
            for (auto& draft : *this)
                fs::remove(draft, ignored);
        }
    } drafts;

    for (auto& [path, text] : texts)
    {
        auto draft = PlaceInside(folder, path) += Suffix;
        std::ofstream file(draft, std::ios::binary | std::ios::noreplace);
        // Only a draft opened here is noted for removal. One that was there already fails to open
        // because of noreplace, and stays.
        if (file.is_open())
            drafts.push_back(draft);
        file << text;
        // Closing flushes, so a full disk shows in the check below.
        file.close();
        if (!file)
            throw ImportError("Can't write " + draft.string());
    }
    // Takes off just the suffix: "a.json.new" becomes "a.json".
    for (auto& draft : drafts)
        fs::rename(draft, fs::path(draft).replace_extension());
}

}
