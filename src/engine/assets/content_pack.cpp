#include "engine/assets/content_pack.h"

#include "engine/assets/catalogue.h"
#include "engine/assets/combined_loads.h"
#include "engine/assets/content_list.h"
#include "engine/assets/gzip.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/loop/posted_work.h"

#include <zlib.h>

// A pack file is 4 letters, one byte that tells the form, and the content. That is, for each file in the order of
// paths: length and text of the path, length and text of the file; lengths have 4 bytes, the lowest first.

namespace Lib::Engine
{

namespace
{

constexpr std::string_view mark = "PACK";

// far above any real one: a damaged or hostile file must not fill the memory
constexpr std::size_t mostBytes = std::size_t{1} << 30;

void AppendText(std::string& content, std::string_view text)
{
    for (int shift = 0; shift < 32; shift += 8)
        content += static_cast<char>(text.size() >> shift & 0xff);
    content += text;
}

std::string ContentOf(const PackFiles& files)
{
    std::string content;
    for (auto& [path, text] : files)
    {
        AppendText(content, path);
        AppendText(content, text);
    }
    return content;
}

std::uint32_t Checksum(std::string_view content)
{
    return static_cast<std::uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(content.data()), content.size()));
}

std::span<const std::uint8_t> Bytes(std::string_view text)
{
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

std::string Text(const std::vector<std::uint8_t>& bytes) { return {bytes.begin(), bytes.end()}; }

// Cuts it off the front.
std::string TakeText(std::string_view& content)
{
    std::size_t size = 0;
    for (std::size_t i = 0; i < 4 && content.size() >= 4; ++i)
        size |= std::size_t{static_cast<std::uint8_t>(content[i])} << 8 * i;
    if (content.size() < 4 || content.size() - 4 < size)
        throw FormatError("a pack file that was cut off");
    std::string text(content.substr(4, size));
    content.remove_prefix(4 + size);
    return text;
}

std::vector<ContentPack*>& LoadedPacks()
{
    static auto& packs = *new std::vector<ContentPack*>;
    return packs;
}

class FileLoad final : public LoadOperation
{
public:
    FileLoad(std::filesystem::path file, std::uint32_t crc) : _file(std::move(file)), _crc(crc) {}

    void Start() { Read(std::static_pointer_cast<FileLoad>(shared_from_this())).Forget(); }

protected:
    void Hurry() override { End(ReadPack(_file, _crc)); }

private:
    static Task<> Read(std::shared_ptr<FileLoad> load)
    {
        auto files = co_await RunOnWorker([file = load->_file, crc = load->_crc] { return ReadPack(file, crc); });
        if (!load->IsDone() && load->IsHeld())
            load->End(std::move(files));
    }

    void End(std::optional<PackFiles> files)
    {
        Succeed(files ? std::make_shared<ContentPack>(std::move(*files)) : std::shared_ptr<ContentPack>());
    }

    std::filesystem::path _file;
    std::uint32_t _crc;
};

}

std::string WritePack(const PackFiles& files, PackForm form)
{
    auto content = ContentOf(files);
    const bool isCompressed = form == PackForm::Compressed;
    return std::string(mark) + static_cast<char>(isCompressed) +
           (isCompressed ? Text(Gzip(Bytes(content), GzipLevel::Smallest)) : content);
}

std::uint32_t PackChecksum(const PackFiles& files) { return Checksum(ContentOf(files)); }

std::optional<PackFiles> ReadPack(const std::filesystem::path& file, std::uint32_t crc)
{
    try
    {
        const auto bytes = Text(Files::ReadBytes(file));
        if (!bytes.starts_with(mark) || bytes.size() <= mark.size())
            return {};
        auto content = bytes.substr(mark.size() + 1);
        if (bytes[mark.size()])
            content = Text(Ungzip(Bytes(content), mostBytes));
        if (crc != 0 && Checksum(content) != crc)
            return {};

        PackFiles files;
        for (std::string_view rest = content; !rest.empty();)
        {
            auto path = TakeText(rest);
            files[std::move(path)] = TakeText(rest);
        }
        return files;
    }
    catch (const Error&)
    {
        return {};
    }
}

ContentPack::ContentPack(PackFiles files) : _files(std::move(files)) { LoadedPacks().push_back(this); }

ContentPack::~ContentPack() { Unload(); }

PendingLoad<std::shared_ptr<ContentPack>> ContentPack::LoadFromFile(std::filesystem::path file, std::uint32_t crc)
{
    return PendingLoad<std::shared_ptr<ContentPack>>(StartLoad<FileLoad>(std::move(file), crc));
}

PendingLoad<> ContentPack::Keep(PendingLoad<> load)
{
    _loads.push_back(load);
    return load;
}

PendingLoad<> ContentPack::Load(std::string_view internalId, const ClassInfo& type)
{
    return Keep(Catalogue::LoadPacked(internalId, {&type}));
}

PendingLoad<std::vector<Object*>> ContentPack::LoadWithNested(std::string_view internalId, const ClassInfo& type)
{
    return Keep(Catalogue::LoadPacked(internalId, {&type, WantedForm::List})).As<std::vector<Object*>>();
}

PendingLoad<std::vector<Object*>> ContentPack::LoadAll()
{
    if (_all.IsValid())
        return _all;
    std::vector<PendingLoad<>> loads;
    for (auto& [path, text] : _files)
        if (ContentKindOf(path).value_or(ContentKind::Scene) != ContentKind::Scene)
            loads.push_back(Catalogue::LoadPacked(std::string(ContentFile::IdPrefix) + path, {&TypeOf<Object>()}));
    _all = PendingLoad<std::vector<Object*>>(StartLoad<ListLoad>(std::move(loads), TypeOf<Object>(), nullptr));
    Keep(_all);
    return _all;
}

void ContentPack::Unload()
{
    for (auto& load : std::exchange(_loads, {}))
        if (load.IsValid())
            load.Release();
    std::erase(LoadedPacks(), this);
}

const std::string* ContentPack::Find(const std::string& path)
{
    for (auto* pack : LoadedPacks())
        if (auto found = pack->_files.find(path); found != pack->_files.end())
            return &found->second;
    return nullptr;
}

std::string PackedFolder::Read(const std::string& path) const
{
    auto* packed = ContentPack::Find(path);
    return packed ? *packed : _open->Read(path);
}

}
