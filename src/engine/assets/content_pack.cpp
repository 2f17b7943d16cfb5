/*
 * Opens pack files in the background, makes their contents readable by path and keeps the asset
 * loads made through a pack until it is unloaded. A FileLoad waits for a frame, opens the file on
 * a worker and yields a ContentPack, whose constructor enters the file in the shared list of known
 * packs. PackedFolder reads through that list, while asset loads go through the catalogue and are
 * recorded by Keep.
 */
#include "engine/assets/content_pack.h"

#include "engine/assets/catalogue.h"
#include "engine/assets/combined_loads.h"
#include "engine/assets/content_list.h"
#include "engine/assets/resource_manager.h"
#include "engine/base/receiver.h"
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

class FileLoad final : public LoadOperation, public Receiver
{
public:
    FileLoad(std::filesystem::path file, std::uint32_t crc) : _file(std::move(file)), _crc(crc) {}

    // The frame receiver is registered with a plain pointer, so it must be removed if the load
    // dies before its first frame.
    ~FileLoad() override { ResourceManager::RemoveFrameReceiver({this, &FileLoad::BeginReading}); }

    // Not at once: a server that blocks until its content is there needs no workers.
    void Start() { ResourceManager::AddFrameReceiver({this, &FileLoad::BeginReading}); }

protected:
    void Hurry() override
    {
        // If the worker is already opening the file, call_once blocks until it is through, and its
        // pack is used. Otherwise the file is opened here, on the caller's thread.
        Open();
        End();
    }

private:
    void BeginReading(float)
    {
        // Removing itself makes this run for one frame only. Nothing is read if a waiting caller
        // has already finished the load or nobody holds it any more.
        ResourceManager::RemoveFrameReceiver({this, &FileLoad::BeginReading});
        if (!IsDone() && IsHeld())
            Read(std::static_pointer_cast<FileLoad>(shared_from_this())).Forget();
    }

    static Task<> Read(std::shared_ptr<FileLoad> load)
    {
        // The shared pointer keeps the load alive while the worker uses it. The state is tested
        // again afterwards because Hurry may have ended the load meanwhile and moved _pack away.
        co_await RunOnWorker([load] { load->Open(); });
        if (!load->IsDone() && load->IsHeld())
            load->End();
    }

    // once: by the worker, or by a caller who waits
    void Open()
    {
        std::call_once(_isOpened, [this] { _pack = PackFile::Open(_file, _crc); });
    }

    // A null pack is still a success, with an empty pointer as the result, so callers have to test
    // it.
    void End() { Succeed(_pack ? std::make_shared<ContentPack>(std::move(_pack)) : std::shared_ptr<ContentPack>()); }

    const std::filesystem::path _file;
    const std::uint32_t _crc;
    std::once_flag _isOpened;
    std::shared_ptr<const PackFile> _pack;
};

}

void KnownPacks::Add(std::shared_ptr<const PackFile> pack)
{
    std::lock_guard lock(Current().Lock);
    // A pack with the same path takes the place of the earlier one; otherwise Read would go on
    // finding the old entry first.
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
    // Reading works on a copy, so the lock is not held during file access and other threads can
    // add or clear packs. The shared pointers keep the copied packs alive. The pack added first
    // wins when several contain the path.
    const auto packs = Current().Packs;
    lock.unlock();
    for (auto& pack : packs)
        if (auto bytes = pack->Read(path))
            return bytes;
    return {};
}

ContentPack::ContentPack(std::shared_ptr<const PackFile> file) : _file(std::move(file)) { KnownPacks::Add(_file); }

// This gives back the loads only; the file stays in KnownPacks until it is replaced or the list is
// cleared.
ContentPack::~ContentPack() { Unload(); }

PendingLoad<std::shared_ptr<ContentPack>> ContentPack::LoadFromFile(std::filesystem::path file, std::uint32_t crc)
{
    return PendingLoad<std::shared_ptr<ContentPack>>(StartLoad<FileLoad>(std::move(file), crc));
}

PendingLoad<> ContentPack::Keep(PendingLoad<> load)
{
    // loads of one thing share their operation: it is held once
    const auto operation = load.Operation();
    // Loading one asset three times adds one entry: the second and third hold are released here,
    // the first by Unload.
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
    // While the earlier list load is valid it is handed out again, without another entry in
    // _loads.
    if (_all.IsValid())
        return _all;
    std::vector<PendingLoad<>> loads;
    // A file of no known kind is treated as a scene here, so one comparison leaves out both:
    // "Row.blueprint" is loaded, "Town.scene" and "Row.png" are not.
    for (auto& path : _file->List())
        if (ContentKindOf(path).value_or(ContentKind::Scene) != ContentKind::Scene)
            loads.push_back(Catalogue::LoadPacked(std::string(ContentFile::IdPrefix) + path, {&TypeOf<Object>()}));
    _all = PendingLoad<std::vector<Object*>>(StartLoad<ListLoad>(std::move(loads), TypeOf<Object>(), nullptr));
    Keep(_all);
    return _all;
}

void ContentPack::Unload()
{
    // The map is emptied before the first release, so a second call, such as the destructor's
    // after an explicit Unload, releases nothing twice.
    for (auto& [operation, load] : std::exchange(_loads, {}))
        if (load.IsValid())
            load.Release();
}

std::string PackedFolder::Read(const std::string& path) const
{
    // Known packs come before the open folder, which is asked only for what no pack contains and
    // decides what an absent file means.
    auto packed = KnownPacks::Read(path);
    return packed ? std::move(*packed) : _open->Read(path);
}

}
