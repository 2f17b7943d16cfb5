#pragma once

#include "engine/assets/imported_content.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace Lib::Engine
{

// While pictures are drawn, some payloads that the drawn things refer to may still have to be baked.
bool IsDrawingBakes();

// Runs the bake steps whose results are not in the build yet.
//
// - The build's bakes.json has, for each step, the hash of what it was made from and the files that it wrote.
// - A step that is to run leaves that list first, so a run that is broken off leaves nothing stale behind.
// - Files of steps that no source has any more are removed.
class Bakery
{
public:
    Bakery(const ImportedContent& sources, AssetStore& content, IContentFolder& build, FaultReceiver faults);

    // Answers how many steps ran.
    int Run();

private:
    struct Record
    {
        std::string Hash;
        std::vector<std::string> Files;
    };

    struct Job
    {
        const ImportedContent::Source* Source;
        const BakeStep* Step;
        std::string Name;
        std::string Hash;
    };

    std::vector<Job> FindJobs(const std::map<std::string, Record>& before);
    void AddNeeded(const std::string& address, SourceHash& hash, std::set<std::string>& seen) const;
    void RunOnAllCores(const std::vector<Job>& jobs);
    static Bake RunStep(const Job& job, AssetStore* content);
    void Keep(const Job& job, const Bake& bake);
    void RemoveLeftovers(const std::map<std::string, Record>& before);

    std::map<std::string, Record> ReadRecords() const;
    void WriteRecords();

    const ImportedContent& _sources;
    AssetStore& _content;
    IContentFolder& _build;
    FaultReceiver _faults;
    std::map<std::string, Record> _records; // by the job's name
};

}
