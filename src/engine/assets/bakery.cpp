#include "engine/assets/bakery.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/importer.h"
#include "engine/assets/json.h"
#include "engine/base/error.h"
#include "engine/base/error_message.h"

#include <algorithm>
#include <atomic>
#include <thread>

namespace Lib::Engine
{

static constexpr const char* recordsFile = "bakes.json";
static bool isDrawing = false;

// of all that its bakes are made from
static SourceHash HashOf(const ImportedContent::Source& source)
{
    auto hash = source.Hash;
    hash.Add(Importers::Find(source.Path)->Makers);
    return hash;
}

bool IsDrawingBakes() { return isDrawing; }

Bakery::Bakery(const ImportedContent& sources, AssetStore& content, IContentFolder& build, FaultReceiver faults)
    : _sources(sources),
      _content(content),
      _build(build),
      _faults(std::move(faults))
{}

int Bakery::Run()
{
    const auto before = ReadRecords();
    const auto jobs = FindJobs(before);
    WriteRecords();

    std::vector<Job> anywhere, onMain;
    for (auto& job : jobs)
        (job.Step->Thread == BakeThread::Any ? anywhere : onMain).push_back(job);
    RunOnAllCores(anywhere);

    std::ranges::stable_partition(onMain, [](auto& job) { return job.Step->Needs.empty(); });
    isDrawing = true;
    for (auto& job : onMain)
        Keep(job, RunStep(job, &_content));
    isDrawing = false;

    RemoveLeftovers(before);
    WriteRecords();
    return static_cast<int>(jobs.size());
}

// Keeps the records of all other steps.
std::vector<Bakery::Job> Bakery::FindJobs(const std::map<std::string, Record>& before)
{
    const auto built = before.empty() ? std::vector<std::string>() : _build.List(); // a first build has no folder yet
    auto isThere = [&](const std::string& path) { return std::ranges::binary_search(built, path); };

    std::vector<Job> jobs;
    for (auto& source : _sources.Sources())
        for (auto& step : source.Steps)
        {
            auto hash = HashOf(source);
            std::set<std::string> seen;
            for (auto& address : step.Needs)
                AddNeeded(address, hash, seen);

            Job job{&source, &step, source.Path + " " + std::to_string(&step - source.Steps.data()), hash.Text()};
            auto record = before.find(job.Name);
            if (record != before.end() && record->second.Hash == job.Hash &&
                std::ranges::all_of(record->second.Files, isThere))
                _records.insert(*record);
            else
                jobs.push_back(std::move(job));
        }
    return jobs;
}

void Bakery::AddNeeded(const std::string& address, SourceHash& hash, std::set<std::string>& seen) const
{
    auto* file = _content.Find(address);
    if (!file || !seen.insert(address).second)
        return;
    const auto path = file->File.Path();
    hash.Add(_sources.Read(path));
    if (auto* source = _sources.SourceOf(path))
        hash.Add(HashOf(*source).Text());
    for (auto& used : file->Templates)
        AddNeeded(used, hash, seen);
    for (auto* reference : file->References)
        AddNeeded(reference->File.Address, hash, seen);
}

void Bakery::RunOnAllCores(const std::vector<Job>& jobs)
{
    std::vector<Bake> bakes(jobs.size(), Bake(nullptr));
    {
        std::atomic<std::size_t> next = 0;
        std::vector<std::jthread> threads;
        while (threads.size() < std::min<std::size_t>(jobs.size(), std::max(std::thread::hardware_concurrency(), 1u)))
            threads.emplace_back([&] {
                for (auto i = next++; i < jobs.size(); i = next++)
                    bakes[i] = RunStep(jobs[i], nullptr);
            });
    }
    for (std::size_t i = 0; i < jobs.size(); ++i)
        Keep(jobs[i], bakes[i]);
}

Bake Bakery::RunStep(const Job& job, AssetStore* content)
{
    Bake bake(content);
    try
    {
        job.Step->Run(bake);
    }
    catch (...)
    {
        bake.Report({job.Source->Path, "", "that it can be baked", MessageOf(std::current_exception())});
    }
    return bake;
}

void Bakery::Keep(const Job& job, const Bake& bake)
{
    std::ranges::for_each(bake._faults, _faults);
    if (!bake._faults.empty())
        return;
    Record record{job.Hash, {}};
    for (auto& [path, bytes] : bake._files)
    {
        _build.Write(path, bytes);
        record.Files.push_back(path);
    }
    _records[job.Name] = std::move(record);
}

void Bakery::RemoveLeftovers(const std::map<std::string, Record>& before)
{
    std::set<std::string> kept, earlier;
    for (auto& [name, record] : _records)
        kept.insert(record.Files.begin(), record.Files.end());
    for (auto& [name, record] : before)
        earlier.insert(record.Files.begin(), record.Files.end());
    for (auto& path : _build.List())
        if ((path.ends_with(".payload") || earlier.contains(path)) && !kept.contains(path))
            _build.Delete(path);
}

// Each is a list: the hash, then the files. What cannot be read is baked again.
std::map<std::string, Bakery::Record> Bakery::ReadRecords() const
{
    JsonValue json;
    try
    {
        json = ParseJson(_build.Read(recordsFile));
    }
    catch (const Error&)
    {}

    std::map<std::string, Record> records;
    if (!json.AsObject())
        return records;
    for (auto& [name, value] : *json.AsObject())
    {
        auto* list = value.AsArray();
        if (!list || list->empty() || !std::ranges::all_of(*list, &JsonValue::AsText))
            continue;
        auto& record = records[name];
        record.Hash = *list->front().AsText();
        for (auto& file : std::span(*list).subspan(1))
            record.Files.push_back(*file.AsText());
    }
    return records;
}

void Bakery::WriteRecords()
{
    JsonValue::Object json;
    for (auto& [name, record] : _records)
    {
        JsonValue::Array list{record.Hash};
        list.insert(list.end(), record.Files.begin(), record.Files.end());
        json.push_back({name, std::move(list)});
    }
    _build.Write(recordsFile, WriteJson(json, JsonLayout::Readable));
}

}
