#include "tests/programs/match/tally.h"

namespace Mechanic::Battle::Staged
{

void Tally::Add(const std::string& name, double figure)
{
    auto& count = _counts[name][Seed];
    count.Sum += figure;
    ++count.Cases;
}

const Tally::BySeed& Tally::Of(const std::string& name) const
{
    static const BySeed nothing;
    auto counts = _counts.find(name);
    return counts == _counts.end() ? nothing : counts->second;
}

Tally::Count Tally::TotalOf(const std::string& name) const
{
    Count total;
    for (auto& [seed, count] : Of(name))
    {
        total.Sum += count.Sum;
        total.Cases += count.Cases;
    }
    return total;
}

std::vector<std::string> Tally::NamesAfter(const std::string& prefix) const
{
    std::vector<std::string> names;
    for (auto& [name, counts] : _counts)
        if (name.starts_with(prefix))
            names.push_back(name.substr(prefix.size()));
    return names;
}

void Tally::Write(std::FILE* file) const
{
    for (auto& [name, counts] : _counts)
        for (auto& [seed, count] : counts)
            std::fprintf(file, "tally %d %.17g %.17g %s\n", seed, count.Sum, count.Cases, name.c_str());
}

void Tally::Read(std::FILE* file)
{
    char line[1024], name[200];
    while (std::fgets(line, sizeof line, file))
    {
        int seed;
        Count count;
        if (std::sscanf(line, "tally %d %lg %lg %199[^\n]", &seed, &count.Sum, &count.Cases, name) == 4)
            _counts[name][seed] = count;
        else
            std::fputs(line, stdout);
    }
}

}
