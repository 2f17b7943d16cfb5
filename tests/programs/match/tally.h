#pragma once

#include <cstdio>
#include <map>
#include <string>
#include <vector>

namespace Mechanic::Battle::Staged
{

// What has been counted in some matches, by name and seed.
class Tally
{
public:
    struct Count
    {
        double Sum = 0;
        double Cases = 0;

        double Mean() const { return Sum / Cases; }
    };
    using BySeed = std::map<int, Count>;

    // of the match that is being counted
    int Seed = 0;

    // One more case: 1 or 0 for a share, else its figure.
    void Add(const std::string& name, double figure);

    // empty for what has never been counted
    const BySeed& Of(const std::string& name) const;
    Count TotalOf(const std::string& name) const;
    // what follows the prefix in the names that begin with it
    std::vector<std::string> NamesAfter(const std::string& prefix) const;

    // from one process to another; other lines that are read are printed
    void Write(std::FILE* file) const;
    void Read(std::FILE* file);

private:
    std::map<std::string, BySeed> _counts;
};

}
