#pragma once

#include "engine/assets/content_folder.h"
#include "engine/assets/pending_load.h"

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Lib::Engine
{

// by path, as "UI/Atlas.asset"
using PackFiles = std::map<std::string, std::string>;

enum class PackForm
{
    Compressed, // to be sent and stored
    Open        // to be read quickly
};

// The bytes of a pack file, and the checksum of its content, which is the same in both forms.
std::string WritePack(const PackFiles& files, PackForm form);
std::uint32_t PackChecksum(const PackFiles& files);

// None for a file that is missing, damaged, or has another checksum than `crc`; 0 accepts any. Any thread.
std::optional<PackFiles> ReadPack(const std::filesystem::path& file, std::uint32_t crc = 0);

// Content files that came together. While it is loaded, its assets can be loaded like open ones.
class ContentPack
{
public:
    explicit ContentPack(PackFiles files);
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

    // Its files are gone, and the payloads of what came from it, unless somebody else holds them.
    void Unload();

    // the text of a file in one of the loaded packs
    static const std::string* Find(const std::string& path);

private:
    PendingLoad<> Keep(PendingLoad<> load);

    PackFiles _files;
    std::vector<PendingLoad<>> _loads;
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

// A content folder whose files may also lie in loaded packs.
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
