// Checks what the core library promises about time and memory.

#include "bar.h"
#include "core/algorithms/bucket_priority_queue.h"

#include <algorithm>
#include <chrono>
#include <fstream>
#include <random>
#include <unistd.h>

using namespace Lib::Algorithms;

namespace
{

// The size of the path search on the battle map.
constexpr std::int32_t Nodes = 5'760'000, Inserts = 2'400'000, MaxCost = 14'400;

struct Node
{
    std::int32_t Index;
    float Cost;

    std::int32_t GetIndex() const { return Index; }
};

double ResidentMegabytes()
{
    std::ifstream statistics("/proc/self/statm");
    std::int64_t total = 0, resident = 0;
    statistics >> total >> resident;
    return static_cast<double>(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
}

// The shortest of some runs of Clear after so many pushes and pops of a search whose costs rise, in microseconds.
double ClearTime(BucketPriorityQueue<Node>& queue, int count)
{
    std::mt19937 random(5);
    double best = 1e9;
    for (int run = 0; run < 7; run++)
    {
        for (int i = 0; i < count; i++)
        {
            Node next{static_cast<std::int32_t>(random() % Nodes), static_cast<float>(i) * 0.01f};
            Node taken;
            queue.Push(next, next.Cost);
            queue.FindMin(taken);
        }
        auto start = std::chrono::steady_clock::now();
        queue.Clear();
        std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - start;
        best = std::min(best, time.count());
    }
    return best;
}

bool CheckQueue()
{
    double before = ResidentMegabytes();
    BucketPriorityQueue<Node> queue(Nodes, Inserts, MaxCost);
    bool holds = PrintBar("a new path queue, resident", ResidentMegabytes() - before, 2, "MB");

    double small = ClearTime(queue, 1000);
    double large = ClearTime(queue, 1'000'000);
    return holds & PrintBar("clear the path queue after 1,000 uses against 1,000,000", small / large, 0.05);
}

}

int main() { return CheckQueue() ? 0 : 1; }
