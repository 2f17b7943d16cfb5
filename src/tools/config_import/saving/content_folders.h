#pragma once

#include "engine/assets/content_folder.h"
#include "engine/assets/content_list.h"

namespace App::ConfigImport
{

// the jobs, mappers and sheets: no part of the game
inline constexpr std::string_view ImportFolder = "Import/";

// The game's files and those of that folder, which the catalogue leaves out.
Lib::Engine::ContentList ListWithImports(const Lib::Engine::IContentFolder& content,
                                         const Lib::Engine::FaultReceiver& faults);

// Another folder with changes that stay in memory. That must outlive it.
class DraftFolder final : public Lib::Engine::IContentFolder
{
public:
    explicit DraftFolder(const IContentFolder& base, std::map<std::string, std::string> changes = {})
        : _base(base),
          _changes(std::move(changes))
    {}

    std::vector<std::string> List() const override;
    std::string Read(const std::string& path) const override;
    void Write(const std::string& path, std::string_view text) override { _changes[path] = text; }
    void Delete(const std::string& path) override { _changes.erase(path); }

private:
    const IContentFolder& _base;
    std::map<std::string, std::string> _changes;
};

// The place of a file that may be written. An absolute path, "..", or a link that leads out is an ImportError.
std::filesystem::path PlaceInside(const std::filesystem::path& folder, const std::string& path);

// All or, with an error, none: each is written beside its file, and only then are they renamed.
void WriteTogether(const std::filesystem::path& folder, const std::map<std::string, std::string>& texts);

}
