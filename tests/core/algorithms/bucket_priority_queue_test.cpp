/*
 * Checks a priority queue that sorts nodes into buckets of cost instead of ordering them exactly.
 * The main test sends the same random calls to the queue and to a slow model with the same rules,
 * and compares every result. The other tests pin single cases: a bucket used again after it ran
 * empty, costs that aren't finite, and a raised least cost.
 */
#include "core/algorithms/bucket_priority_queue.h"

#include <gtest/gtest.h>

#include <limits>
#include <random>

using namespace Lib::Algorithms;

namespace
{

// Index is what the queue tells nodes apart by. Origin marks the single push, so a comparison
// shows which of several pushes with one index came out.
struct Node
{
    std::int32_t Index;
    std::int32_t Origin;

    std::int32_t GetIndex() const { return Index; }
    bool operator==(const Node&) const = default;
};

// The same rules, by looking at everything each time.
class PlainQueue
{
public:
    PlainQueue(int maxIndex, std::size_t maxInserts, int maxCost)
        : _isPopped(maxIndex),
          _maxInserts(maxInserts),
          _buckets(maxCost * 10)
    {}

    bool Push(const Node& node, float cost)
    {
        // Ten buckets make up one unit of cost, so 1.05 and 1.0 share bucket 10 and count as
        // equally cheap.
        float place = cost * 10;
        // The cast below cuts towards zero, so a cost of -0.05 still lands in bucket 0, while
        // -0.15 is refused. With a maxCost of 5 there are 50 buckets: 4.99 goes into 49, and 5 is
        // too much.
        if (place <= -1 || place >= static_cast<float>(_buckets) || _pushes == _maxInserts || node.Index < 0 ||
            node.Index >= static_cast<int>(_isPopped.size()))
            return false;
        _entries.push_back({static_cast<int>(place), node});
        // Counts pushes, not entries held: taking a node frees no room, only Clear does.
        _pushes++;
        return true;
    }

    bool FindMin(Node& min)
    {
        while (!_entries.empty())
        {
            std::size_t best = 0;
            // With <= the last of equals wins, so within a bucket the newest push comes out first.
            for (std::size_t i = 0; i < _entries.size(); i++)
                if (_entries[i].first <= _entries[best].first)
                    best = i;
            min = _entries[best].second;
            _entries.erase(_entries.begin() + static_cast<std::ptrdiff_t>(best));
            // An index is given out once until Clear. Later or dearer pushes of it are accepted
            // and counted, but dropped here.
            if (_isPopped[min.Index])
                continue;
            _isPopped[min.Index] = true;
            return true;
        }
        // The test compares the nodes even when nothing was found, so the queue has to reset its
        // result in the same way.
        min = {};
        return false;
    }

    bool IsPopped(int index) const { return _isPopped[index]; }

    void Clear()
    {
        _entries.clear();
        _isPopped.assign(_isPopped.size(), false);
        _pushes = 0;
    }

private:
    std::vector<std::pair<int, Node>> _entries;
    std::vector<bool> _isPopped;
    std::size_t _maxInserts;
    std::size_t _pushes = 0;
    int _buckets;
};

}

TEST(BucketPriorityQueue, FollowsAPlainModel)
{
    constexpr int nodes = 60, inserts = 80, maxCost = 5;
    // A fixed seed repeats the same calls on every run, so a failing step can be looked at again.
    std::mt19937 random(11);
    auto number = [&](int from, int to) { return std::uniform_int_distribution(from, to)(random); };

    BucketPriorityQueue<Node> queue(nodes, inserts, maxCost);
    PlainQueue plain(nodes, inserts, maxCost);
    for (int step = 0; step < 20'000; step++)
    {
        // About 100 steps pass between two clears, enough to reach the limit of 80 pushes in some
        // rounds.
        if (number(0, 100) == 0)
        {
            queue.Clear();
            plain.Clear();
        }

        // some lie outside the limits, some are cheaper than what was taken last
        Node node{number(-1, nodes), step};
        float cost = static_cast<float>(number(-15, 520)) / 100;
        ASSERT_EQ(queue.Push(node, cost), plain.Push(node, cost)) << step;

        if (number(0, 2) == 0)
        {
            Node taken, expected;
            ASSERT_EQ(queue.FindMin(taken), plain.FindMin(expected)) << step;
            ASSERT_EQ(taken, expected) << step;
        }
        int index = number(0, nodes - 1);
        ASSERT_EQ(queue.IsPopped(index), plain.IsPopped(index)) << step;
    }
}

TEST(BucketPriorityQueue, TakesWhatIsPushedIntoADrainedStep)
{
    BucketPriorityQueue<Node> queue(10, 10, 5);
    Node node;
    EXPECT_TRUE(queue.Push({1, 0}, 1.0f));
    EXPECT_TRUE(queue.FindMin(node));
    EXPECT_FALSE(queue.FindMin(node));
    EXPECT_TRUE(queue.Push({3, 0}, 1.2f));
    // Goes back into bucket 10, which was found empty just before. A queue that had moved on for
    // good would give out index 3 from bucket 12.
    EXPECT_TRUE(queue.Push({2, 0}, 1.05f));
    EXPECT_TRUE(queue.FindMin(node));
    EXPECT_EQ(node.Index, 2);
}

TEST(BucketPriorityQueue, RefusesCostsThatAreNoNumbersAndCountsFromTheLeastCost)
{
    BucketPriorityQueue<Node> queue(10, 10, 5);
    // NaN is neither below nor above a limit, so a range check must be written to refuse it,
    // before it is turned into a bucket.
    for (float cost : {std::numeric_limits<float>::infinity(), -std::numeric_limits<float>::infinity(),
                       std::numeric_limits<float>::quiet_NaN()})
        EXPECT_FALSE(queue.Push({1, 0}, cost));

    // Moves the accepted costs to 100 up to, but not including, 105.
    queue.SetMinCost(100);
    EXPECT_FALSE(queue.Push({1, 0}, 99.8f));
    EXPECT_FALSE(queue.Push({1, 0}, 105));
    EXPECT_TRUE(queue.Push({1, 0}, 104.9f));
}
