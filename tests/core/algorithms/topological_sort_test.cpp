/*
 * Checks that a topological sort puts nodes behind what they depend on, keeps a fixed order among
 * free nodes, and throws on loops. A helper turns a list of letter pairs into the two neighbour
 * functions the sort asks for, so cases can be written as short texts. The last test works on
 * numbers directly, to reach a great depth.
 */
#include "core/algorithms/topological_sort.h"

#include <gtest/gtest.h>

#include <numeric>

using namespace Lib::Algorithms;

namespace
{

using Edges = std::vector<std::pair<char, char>>;

std::string Sorted(const std::string& nodes, const Edges& edges)
{
    // Builds a neighbour function for one direction: it looks for the node at one end of each pair
    // and collects the other ends.
    auto linked = [&](char Edges::value_type::* from, char Edges::value_type::* to) {
        return [&edges, from, to](char node) {
            std::vector<char> others;
            for (auto& edge : edges)
                if (edge.*from == node)
                    others.push_back(edge.*to);
            return others;
        };
    };
    using Edge = Edges::value_type;
    // In a pair the second depends on the first. The first function therefore gives what a node
    // needs, the second what needs it.
    auto sorted = TopologicalSort(std::vector(nodes.begin(), nodes.end()), linked(&Edge::second, &Edge::first),
                                  linked(&Edge::first, &Edge::second));
    return {sorted.begin(), sorted.end()};
}

}

TEST(TopologicalSort, PutsNodesBehindThoseTheyDependOn)
{
    // The expected texts also pin the order of nodes that don't depend on each other: the one
    // given later goes first, followed by its dependents, so "RSrs" gives "SsRr".
    struct
    {
        const char* Nodes;
        Edges Edges;
        const char* Expected;
    } cases[] = {
        {"", {}, ""},
        {"CBA", {{'A', 'B'}, {'B', 'C'}}, "ABC"},
        {"RSrs", {{'R', 'r'}, {'S', 's'}}, "SsRr"},
        {"ABCD", {{'A', 'B'}, {'A', 'C'}, {'B', 'D'}, {'C', 'D'}}, "ACBD"},
        {"AC", {{'A', 'B'}, {'B', 'C'}}, "AC"}, // the way leads through a node that isn't asked for
    };
    for (auto& c : cases)
        EXPECT_EQ(Sorted(c.Nodes, c.Edges), c.Expected);
}

TEST(TopologicalSort, RefusesLoops)
{
    // A loop counts even if the sort only gets to it from A, if it has no link to A at all, or if
    // a node depends on itself.
    EXPECT_THROW(Sorted("ABC", {{'A', 'B'}, {'B', 'C'}, {'C', 'B'}}), Lib::Engine::InvalidOperationError);
    EXPECT_THROW(Sorted("ABC", {{'B', 'C'}, {'C', 'B'}}), Lib::Engine::InvalidOperationError);
    EXPECT_THROW(Sorted("AB", {{'A', 'B'}, {'B', 'B'}}), Lib::Engine::InvalidOperationError);
}

TEST(TopologicalSort, FollowsLongChains)
{
    // A sort that made one nested call per node would go 100,000 calls deep here.
    std::vector<int> nodes(100'000);
    std::iota(nodes.begin(), nodes.end(), 0);
    auto last = nodes.back();
    auto before = [](int node) { return node > 0 ? std::vector{node - 1} : std::vector<int>{}; };
    auto after = [last](int node) { return node < last ? std::vector{node + 1} : std::vector<int>{}; };
    EXPECT_EQ(TopologicalSort(nodes, before, after), nodes);
}
