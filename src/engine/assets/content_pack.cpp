#include "engine/assets/content_pack.h"

#include "engine/assets/catalogue.h"
#include "engine/assets/combined_loads.h"
#include "engine/assets/content_list.h"
#include "engine/loop/posted_work.h"

#include <mutex>

namespace Lib::Engine
{

namespace
{

struct Known
{
    std::mutex Lock;
    std::vector<std::shared_ptr<const PackFile>> Packs;
};

Known& Current()
{
    [[clang::no_destroy]] static Known known;
    return known;
}

class FileLoad final : public LoadOperation
{
public:
    FileLoad(std::filesystem::path file, std::uint32_t crc) : _file(std::move(file)), _crc(crc) {}

    void Start() { Read(std::static_pointer_cast<FileLoad>(shared_from_this())).Forget(); }

protected:
    void Hurry() override { End(PackFile::Open(_file, _crc)); }

private:
    static Task<> Read(std::shared_ptr<FileLoad> load)
    {
        auto opened =
            co_await RunOnWorker([file = load->_file, crc = load->_crc] { return PackFile::Open(file, crc); });
        if (!load->IsDone() && load->IsHeld())
            load->End(std::move(opened));
    }

    void End(std::shared_ptr<const PackFile> file)
    {
        Succeed(file ? std::make_shared<ContentPack>(std::move(file)) : std::shared_ptr<ContentPack>());
    }

    std::filesystem::path _file;
    std::uint32_t _crc;
};

}

void KnownPacks::Add(std::shared_ptr<const PackFile> pack)
{
    std::lock_guard lock(Current().Lock);
    std::erase_if(Current().Packs, [&](auto& known) { return known->Path() == pack->Path(); });
    Current().Packs.push_back(std::move(pack));
}

void KnownPacks::Clear()
{
    std::lock_guard lock(Current().Lock);
    Current().Packs.clear();
}

std::optional<std::string> KnownPacks::Read(const std::string& path)
{
    std::unique_lock lock(Current().Lock);
    const auto packs = Current().Packs;
    lock.unlock();
    for (auto& pack : packs)
        if (auto bytes = pack->Read(path))
            return bytes;
    return {};
}

ContentPack::ContentPack(std::shared_ptr<const PackFile> file) : _file(std::move(file)) { KnownPacks::Add(_file); }

ContentPack::~ContentPack() { Unload(); }

PendingLoad<std::shared_ptr<ContentPack>> ContentPack::LoadFromFile(std::filesystem::path file, std::uint32_t crc)
{
    return PendingLoad<std::shared_ptr<ContentPack>>(StartLoad<FileLoad>(std::move(file), crc));
}

PendingLoad<> ContentPack::Keep(PendingLoad<> load)
{
    // loads of one thing share their operation: it is held once
    const auto operation = load.Operation();
    if (!_loads.try_emplace(operation.get(), load).second)
        operation->Release();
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
    for (auto& path : _file->List())
        if (ContentKindOf(path).value_or(ContentKind::Scene) != ContentKind::Scene)
            loads.push_back(Catalogue::LoadPacked(std::string(ContentFile::IdPrefix) + path, {&TypeOf<Object>()}));
    _all = PendingLoad<std::vector<Object*>>(StartLoad<ListLoad>(std::move(loads), TypeOf<Object>(), nullptr));
    Keep(_all);
    return _all;
}

void ContentPack::Unload()
{
    for (auto& [operation, load] : std::exchange(_loads, {}))
        if (load.IsValid())
            load.Release();
}

std::string PackedFolder::Read(const std::string& path) const
{
    auto packed = KnownPacks::Read(path);
    return packed ? std::move(*packed) : _open->Read(path);
}

}
