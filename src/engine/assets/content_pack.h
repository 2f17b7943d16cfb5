#pragma once

#include "engine/assets/content_folder.h"
#include "engine/assets/pack_file.h"
#include "engine/assets/pending_load.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace Lib::Engine
{

// The packs whose files can be read. One stays among them until the catalogue stops, since the objects that came from
// it stay too and may ask for their payloads again. Any thread.
struct KnownPacks
{
    // in place of an earlier one of the same path
    static void Add(std::shared_ptr<const PackFile> pack);
    static void Clear();

    // none for a file that no pack holds
    static std::optional<std::string> Read(const std::string& path);
};

// Content files that came together. Its assets can be loaded like open ones.
class ContentPack
{
public:
    explicit ContentPack(std::shared_ptr<const PackFile> file);
    ~ContentPack();

    ContentPack(const ContentPack&) = delete;
    ContentPack& operator=(const ContentPack&) = delete;

    // Succeeds without a pack when the file is no good. Waiting for it reads the file inside the call.
    static PendingLoad<std::shared_ptr<ContentPack>> LoadFromFile(std::filesystem::path file, std::uint32_t crc = 0);

    // The asset of an internal id; one named by "Assets/UI/Atlas.asset[sword]"; the asset with its nested ones, those
    // of the class; the main objects of all files. The pack holds these loads: nobody has to release them. Wait for
    // one to have it at once.
    PendingLoad<> Load(std::string_view internalId, const ClassInfo& type);
    PendingLoad<std::vector<Object*>> LoadWithNested(std::string_view internalId, const ClassInfo& type);
    PendingLoad<std::vector<Object*>> LoadAll();

    // The payloads of what came from it go, unless somebody else holds them.
    void Unload();

private:
    PendingLoad<> Keep(PendingLoad<> load);

    std::shared_ptr<const PackFile> _file;
    std::unordered_map<const LoadOperation*, PendingLoad<>> _loads;
    PendingLoad<std::vector<Object*>> _all;
};

// What a provider gives for the location of a pack: std::shared_ptr<IContentPackResource>.
class IContentPackResource
{
public:
    virtual ~IContentPackResource() = default;

    // none when it could not be loaded
    virtual std::shared_ptr<ContentPack> GetContentPack() = 0;
};

// A content folder whose files may also lie in known packs.
class PackedFolder final : public IContentFolder
{
public:
    explicit PackedFolder(std::shared_ptr<IContentFolder> open) : _open(std::move(open)) {}

    std::vector<std::string> List() const override { return _open->List(); }
    std::string Read(const std::string& path) const override;
    void Write(const std::string& path, std::string_view text) override { _open->Write(path, text); }
    void Delete(const std::string& path) override { _open->Delete(path); }

private:
    std::shared_ptr<IContentFolder> _open;
};

}
