// The bars of content packs. All traffic stays on the loopback address.

#include "bench/bar.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/pack_writer.h"
#include "engine/base/files.h"
#include "engine/base/folders.h"
#include "engine/describe/type_table.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/posted_work.h"
#include "engine/net/web_server.h"
#include "engine/scene/scene_loading.h"
#include "engine/scene/start_content.h"
#include "engine_support/downloads/pack_providers.h"
#include "register_all_types.h"
#include "start_up.h"
#include "tests/support/own_folders.h"

#include <fmt/format.h>

#include <csignal>
#include <fstream>
#include <malloc.h>
#include <random>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>

using namespace Lib::Engine;

namespace
{

// What the processes of this program tell each other.
struct Shared
{
    // A child stores 1e9 in these two when its loading fails, so that such a run never counts as
    // the best.
    std::atomic<double> Seconds, Megabytes;
    std::atomic<int> Port;
    std::atomic<std::uint32_t> Crc;
    // AskedAgain sums up, over all requests, the bytes that already lay on the disk when they were
    // requested.
    std::atomic<std::int64_t> Size, AskedAgain;
};
// A forked child gets its own copy of ordinary memory, so its results would never reach the
// parent. This mapping stays common to all. It's made before main starts and so before the first
// fork, and its members are atomic because the processes run side by side.
Shared& shared =
    *new (mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Shared{};

// Runs a function in a forked process. Wait lets it finish; without Wait the destructor kills it,
// which is how the players are cut off in the middle of a download and how the server is stopped.
class Child
{
public:
    explicit Child(const std::function<void()>& work) : _id(fork())
    {
        if (_id != 0)
            return;
        // The child dies with its parent, so a benchmark that ends early leaves no server running.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        work();
        // Ends the child right here, so it never returns into the code of the parent. Unlike exit
        // it doesn't flush inherited output buffers, which would print the parent's lines twice.
        _exit(0);
    }

    ~Child()
    {
        // The check matters because kill takes 0 for the whole process group and -1, the result of
        // a failed fork, for every process it may signal. After Wait the id is 0, so nothing is
        // signalled twice.
        if (_id > 0 && kill(_id, SIGKILL) == 0)
            Wait();
    }

    void Wait() { waitpid(std::exchange(_id, 0), nullptr, 0); }

private:
    pid_t _id;
};

// Asks the condition again every 200 us for up to three minutes. Some callers run a frame inside
// the condition, so the waiting itself drives the work.
void Await(const std::function<bool()>& condition)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(3);
    while (!condition())
        if (usleep(200); std::chrono::steady_clock::now() > end)
            throw TimeoutError("The benchmark has waited in vain.");
}

// Large blocks are mapped on their own and appear only in hblkhd, the others in uordblks. Without
// the sum, big buffers would go unseen.
double HeapBytes()
{
    const auto heap = mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd);
}

double PrivateMegabytes()
{
    // RssAnon leaves out the pages of mapped files, so a pack that is merely mapped doesn't count
    // as private memory.
    std::ifstream status("/proc/self/status");
    double kilobytes = 0;
    for (std::string word; status >> word;)
        if (word == "RssAnon:")
            status >> kilobytes;
    return kilobytes / 1024;
}

// the game's build with all files open
void Unpack(const std::filesystem::path& from, DiskFolder to)
{
    // Each file inside a pack is written out under its own name and each loose file is copied. The
    // list of packs and the cache are left out, since they describe the packed form.
    const DiskFolder built(from);
    for (auto& path : built.List())
        if (path.starts_with(PackWriter::PackFolder))
        {
            const auto pack = PackFile::Open(from / path);
            for (auto& file : pack->List())
                to.Write(file, *pack->Read(file));
        }
        else if (path != PackListFile && !path.starts_with(PackWriter::CacheFolder))
            to.Write(path, built.Read(path));
}

// What a battle server loads: all configs and the map.
void Preload(char** arguments, const std::filesystem::path& folder)
{
    StartProgram(1, arguments);
    // Starts after StartProgram, so only the loading of content and configs is timed.
    const double start = ProcessorSeconds();
    ContinueWithContent(StartContent(std::make_unique<DiskFolder>(folder), FileForm::Build));
    shared.Seconds = LoadGameConfigs() ? ProcessorSeconds() - start : 1e9;
    const auto map = LoadScene("Scenes/BattleMap", SceneMode::Single);
    // The comma runs a frame first and then yields whether the map is there, so the loading moves
    // on with every check.
    Await([&] { return RunFrame(0.01), map.IsDone(); });
    shared.Megabytes = map.HasSucceeded() ? PrivateMegabytes() : 1e9;
}

bool CompareWithOpenFiles(char** arguments, const std::filesystem::path& scratch)
{
    // Index 0 is the packed build and 1 the unpacked one; the results below use the same order.
    const std::filesystem::path folders[] = {CurrentFolders().Content, scratch / "open"};
    // Unpacked in a child, so that its memory isn't inherited by the children measured later.
    Child([&] { Unpack(folders[0], DiskFolder(folders[1])); }).Wait();
    double seconds[] = {1e9, 1e9}, megabytes[] = {1e9, 1e9};
    // The two kinds take turns, ten runs each, so a slow spell of the machine falls on both. Each
    // run has a fresh process and is waited for, so the shared results are surely its own.
    for (int round = 0; round < 20; ++round)
    {
        const int which = round % 2;
        Child([&] { Preload(arguments, folders[which]); }).Wait();
        seconds[which] = std::min<double>(seconds[which], shared.Seconds);
        megabytes[which] = std::min<double>(megabytes[which], shared.Megabytes);
    }
    std::printf("preload: %.3f s and %.1f MB from packs, %.3f s and %.1f MB from open files\n", seconds[0],
                megabytes[0], seconds[1], megabytes[1]);
    // Kept in a variable so that the second bar is printed even if this one fails.
    const bool holds = PrintBar("preload from local packs against open files", seconds[0] / seconds[1], 1.2, "times");
    return PrintBar("private memory with configs and map, the same", megabytes[0] / megabytes[1], 1.05, "times") &&
           holds;
}

// Has to be the name under which the unfinished download is kept, with the Name "large" and the
// Hash "1" of StartLargeCatalogue. If they differ, the length stays 0 and the waiting in
// DownloadLargePack ends in a timeout.
std::filesystem::path SideFile() { return CurrentFolders().PersistentData / "large_-_1.bundle.tmp"; }

std::int64_t SideFileLength()
{
    // Taking the error as a value turns a file that doesn't exist yet into length 0 instead of an
    // exception.
    std::error_code absent;
    const auto length = std::filesystem::file_size(SideFile(), absent);
    return absent ? 0 : static_cast<std::int64_t>(length);
}

// A pack of 200 MB that can't be made smaller.
void ServeLargePack()
{
    PackFiles files{{"Large/Note.asset", "{}"}};
    std::mt19937 random;
    for (int number = 0; number < 200; ++number)
        std::ranges::generate(files[fmt::format("Large/{}.payload", number)] = std::string(1 << 20, 0),
                              [&] { return static_cast<char>(random()); });
    const auto bytes = WritePack(files, PackForm::Compressed);
    // The checksum and the size are stored before the port. The parent waits for the port and only
    // then starts players, which read all three.
    shared.Crc = PackChecksum(files);
    shared.Size = std::ssize(bytes);

    auto serve = [&](WebExchange exchange) {
        // A request without a Range counts as one from byte 0. For "bytes=5000-" the part after
        // the equals sign is "5000-", and stoll stops at the dash, which gives 5000.
        const auto range = std::string(FindHeader(exchange.Request.Headers, "Range").value_or("bytes=0-"));
        const auto from = std::stoll(range.substr(range.find('=') + 1));
        // With 5,000 bytes on the disk, a request from 5000 adds 0 and one from 0 adds 5,000.
        shared.AskedAgain += SideFileLength() - from;
        exchange.Answer({206,
                         {{"Content-Range", fmt::format("bytes {}-{}/*", from, bytes.size() - 1)}},
                         bytes.substr(static_cast<std::size_t>(from))});
    };
    const WebServer server({.TravelSeconds = 120}, serve);
    // A port other than 0 tells the parent that the server is up. The loop has no end; the
    // destructor of Child stops it.
    for (shared.Port = server.Port();; RunFrame(0.01))
        WaitForPostedWork(0.1);
}

void StartLargeCatalogue()
{
    // Static, because the catalogue goes on using the store, and the store the folder, after this
    // function has returned.
    static MemoryFolder folder;
    static AssetStore store(folder, ContentList({{"Assets/Large/Note.asset", "Large/Note", {}, "", {}, "large"}}));
    Catalogue::Start(store, {{.Id = fmt::format("http://127.0.0.1:{}/large", shared.Port.load()),
                              .Provider = "NativeDownloadContentPackProvider",
                              .AssetProvider = "UniversalBundledAssetProvider",
                              .Dependencies = {},
                              .Options = {.Name = "large", .Hash = "1", .Crc = shared.Crc, .Size = shared.Size}}});
    Assets::ResourceProviders::AddPackProviders();
    // Lets each frame advance the downloads. LoadAndRelease does nothing but run frames while it
    // waits.
    SetStepWork(StepKind::AssetOperations, &Catalogue::Advance);
}

struct Cost
{
    double PeakHeap = 0, LongestFrame = 0;
};

// Runs frames until the download is done and keeps the highest heap and the longest frame seen.
// The heap is read after each frame, so a peak that comes and goes within one is not seen. A
// failed download is thrown on, which ends the benchmark.
Cost LoadAndRelease()
{
    Cost cost;
    const auto download = Catalogue::Download("Large/Note");
    Await([&] {
        const double start = ThreadSeconds();
        RunFrame(0.001);
        cost = {std::max(cost.PeakHeap, HeapBytes()), std::max(cost.LongestFrame, ThreadSeconds() - start)};
        return download.IsDone();
    });
    if (!download.HasSucceeded())
        std::rethrow_exception(download.Error());
    download.Release();
    RunFrame(0.001);
    return cost;
}

bool DownloadLargePack()
{
    Files::CreateFolder(CurrentFolders().PersistentData);
    // Serves until this function returns, for the killed players and for the measured downloads
    // alike.
    const Child server(&ServeLargePack);
    Await([] { return shared.Port != 0; });
    for (int kills = 0; kills < 10; ++kills)
    {
        // The next player is killed only when the file has grown beyond this length, so each of
        // them has to carry on where the last one stopped. The kill comes at the end of the loop
        // body, when player is destroyed.
        const auto before = SideFileLength();
        const Child player([] { StartLargeCatalogue(), LoadAndRelease(); });
        Await([&] { return SideFileLength() > before; });
    }
    bool holds = PrintBar("bytes asked for again over ten kills", static_cast<double>(shared.AskedAgain), 0);

    // Without the remains of the killed players, the measured download has to fetch the whole
    // pack.
    Files::Delete(SideFile());
    StartLargeCatalogue();
    // Taken after the catalogue has started, so its own memory isn't put down to the download.
    const double before = HeapBytes();
    const auto cost = LoadAndRelease();
    holds &=
        PrintBar("heap while 200 MB are downloaded, checked and unpacked", (cost.PeakHeap - before) / 1e6, 32, "MB");
    holds &= PrintBar("longest frame meanwhile", cost.LongestFrame * 1000, 8, "ms");

    // What the first load keeps for good is part of this value, so only growth counts. A leak of 2
    // KB per round would add up to 198 KB over the other 99 rounds and fail.
    const double afterFirst = HeapBytes();
    for (int round = 1; round < 100; ++round)
        LoadAndRelease();
    return PrintBar("heap after 100 loads and releases against after the first", (HeapBytes() - afterFirst) / 1e3, 100,
                    "KB") &&
           holds;
}

}

int main(int, char** arguments)
{
    const OwnFolders folders;
    // Comes before the types are registered, since forked children start with whatever memory this
    // process has filled by then.
    const bool holds = CompareWithOpenFiles(arguments, folders.Root);
    RegisterAllTypes(Types());
    // The downloads stand before &&, so they are run even if the comparison failed.
    return DownloadLargePack() && holds ? 0 : 1;
}
