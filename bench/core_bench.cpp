// Checks what the core library promises about time and memory.

#include "allocations.h"
#include "bar.h"
#include "core/algorithms/bucket_priority_queue.h"
#include "core/bus/message_pub_sub.h"
#include "core/bus/reactive_property.h"
#include "engine/assets/register_types.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/copying.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/scenes.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/pooling/object_pool_manager.h"
#include "engine_support/scene/tags.h"

#include <algorithm>
#include <chrono>
#include <fstream>
#include <random>
#include <unistd.h>

using namespace Lib::Algorithms;
using namespace Lib::Basis;

namespace
{

// The size of the path search on the battle map.
constexpr std::int32_t Nodes = 5'760'000, Inserts = 2'400'000, MaxCost = 14'400;

// What the queue under test holds. Index stays below Nodes, as ClearTime draws it modulo Nodes;
// the cost is also handed to Push separately.
struct Node
{
    std::int32_t Index;
    float Cost;

    std::int32_t GetIndex() const { return Index; }
};

// The second number in statm is the count of resident pages, which is multiplied by the page size:
// 512 pages of 4,096 bytes give 2 MB. If the file can't be read, the result is 0.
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
    // The seed is fixed, so each call works through the same sequence of indexes.
    std::mt19937 random(5);
    double best = 1e9;
    for (int run = 0; run < 7; run++)
    {
        for (int i = 0; i < count; i++)
        {
            // The costs rise by 0.01 per push. The last of 1,000,000 pushes costs about 10,000,
            // which stays below MaxCost.
            Node next{static_cast<std::int32_t>(random() % Nodes), static_cast<float>(i) * 0.01f};
            Node taken;
            // Each push is followed by taking a node out, so Clear meets a queue that has been
            // used a lot but holds hardly anything.
            queue.Push(next, next.Cost);
            queue.FindMin(taken);
        }
        auto start = std::chrono::steady_clock::now();
        queue.Clear();
        std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - start;
        // Interruptions by other processes can only lengthen a run, so the shortest is the closest
        // to the real cost.
        best = std::min(best, time.count());
    }
    return best;
}

bool CheckQueue()
{
    // Read before the queue is built, so the difference is what the constructor makes resident.
    // Memory that is reserved but never touched doesn't count.
    double before = ResidentMegabytes();
    BucketPriorityQueue<Node> queue(Nodes, Inserts, MaxCost);
    bool holds = PrintBar("a new path queue, resident", ResidentMegabytes() - before, 2, "MB");

    double small = ClearTime(queue, 1000);
    double large = ClearTime(queue, 1'000'000);
    // Clearing has to cost in proportion to the use, not to the capacity: 1 us after few uses
    // against 40 us after many gives 0.025 and holds. The single & lets this bar be printed even
    // if the first one failed.
    return holds & PrintBar("clear the path queue after 1,000 uses against 1,000,000", small / large, 0.05);
}

// Compares the global count of allocations before and after 1,000 calls. The bar is 0 for all of
// them together, so a single allocation in one call is enough to fail. Whatever a call needs only
// once has to be set up by the caller beforehand.
template <class Call>
bool AllocatesNothing(const char* what, Call call)
{
    auto before = AllocationCount.load();
    for (int i = 0; i < 1000; ++i)
        call(i);
    return PrintBar(what, static_cast<double>(AllocationCount - before), 0, "allocations");
}

bool CheckDeliveries()
{
    struct Listener : Lib::Engine::Receiver
    {
        void Hear(int value) { Sum += value; }
        long Sum = 0;
    };
    // Declared before the bus and the property, so the listeners are destroyed after both and
    // neither is left with a pointer to one that is gone.
    Listener listeners[10];
    MessagePubSub bus;
    IntReactiveProperty property;
    for (auto& listener : listeners)
    {
        // Subscribing may allocate, so it's done before anything is counted.
        bus.Subscribe<int>({&listener, &Listener::Hear});
        property.Subscribe({&listener, &Listener::Hear});
    }
    bool holds = AllocatesNothing("publish to 10 listeners", [&](int i) { bus.Publish<int>(i); });
    // The value differs from one call to the next, so a property that passes over equal values
    // would still have to tell its listeners.
    holds &= AllocatesNothing("write a property with 10 listeners", [&](int i) { property.SetValue(i); });
    holds &= AllocatesNothing("fire a property with 10 listeners", [&](int) { property.Fire(); });
    return holds;
}

// The time of looking up 1,000 keys all over a table of so many rows, in microseconds.
double LookUpTime(int rowCount)
{
    using namespace Lib::Localization;
    std::vector<Translation::TranslationRow> rows;
    for (int i = 0; i < rowCount; i++)
        rows.push_back({"screen.text_" + std::to_string(i), "text", ""});
    // 7919 is prime and shares no factor with 100 or 10,000, so the steps spread over the whole
    // table: key 1 is row 19 of 100 or row 7919 of 10,000. In the small table each key comes up
    // ten times. The keys are copies, because the rows are moved into the table afterwards.
    std::vector<std::string> keys;
    for (int i = 0; i < 1000; i++)
        keys.push_back(rows[static_cast<std::size_t>(i) * 7919 % rows.size()].Key);

    Translation table;
    table.SetContent(std::move(rows));
    // The configs and the manager are linked by pointers to these locals, which all live until the
    // timing is over.
    LanguageConfig language;
    language.SetTranslations({&table});
    LocalizationConfig config;
    config.SetDefaultLanguageConfig(&language);
    LocalizationManager manager;
    manager.SetConfig(config);

    auto lookUp = [&] {
        for (auto& key : keys)
            manager.LocalizeKey(key, "none", false);
    };
    return FastestCall(50, 1, lookUp) * 1e6;
}

bool CheckTranslations()
{
    double small = LookUpTime(100);
    // A hundred times as many rows may cost at most ten times as much. A search from row to row
    // would come out near 100.
    return PrintBar("translate a key of 10,000 against one of 100", LookUpTime(10'000) / small, 10);
}

// Two hands of nine fingers, each node with a behaviour.
void BuildTemplate(Lib::Engine::SceneNode& root)
{
    // Hands the node back, so that adding a child and giving it its behaviour fit into one
    // expression.
    auto add = [](Lib::Engine::SceneNode& node) -> Lib::Engine::SceneNode& {
        node.PutComponent(Lib::Engine::TypeOf<Lib::Engine::TagBehaviour>());
        return node;
    };
    add(root);
    // With the root, this hand and 18 fingers there are 20 nodes. Even numbers go under the hand
    // and odd ones directly under the root, nine each.
    auto& hand = add(root.AddChild(std::make_unique<Lib::Engine::SceneNode>("Hand")));
    for (int i = 0; i < 18; ++i)
        add((i % 2 ? root : hand).AddChild(std::make_unique<Lib::Engine::SceneNode>("Finger")));
}

// The shortest time of some rounds of a hundred calls, in microseconds per call.
template <class Call>
double CallTime(Call call)
{
    // The frame at the start of each round lies outside the timed part, so what a hundred calls
    // leave waiting is neither timed nor piled up over the rounds.
    double best = 1e9;
    for (int round = 0; round < 200; ++round)
    {
        // takes up what waits for the next frame
        Lib::Engine::RunFrame(0);
        auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < 100; ++i)
            call();
        std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - start;
        best = std::min(best, time.count() / 100);
    }
    return best;
}

bool CheckPools()
{
    using namespace Lib::Engine;
    // All types are added before the table is sealed, and sealed before the first node is made
    // from them.
    RegisterAssetTypes(Types());
    RegisterSceneTypes(Types());
    Types().Add<TagObject>();
    Types().Add<TagBehaviour>();
    Types().Add<Pooling::PoolableObject>();
    Types().Add<Pooling::ObjectPoolManager>();
    Types().Seal();
    ResetLoop();
    InstallSceneSteps();

    // The pool works with a pointer to this node, which lives until the function returns and so
    // outlasts DestroyAllScenes.
    SceneNode original("Spark");
    BuildTemplate(original);
    auto& parent = MakeNode("Parent");
    // The object goes back at once, so the next call can get the same one again instead of a fresh
    // copy.
    auto reuse = [&](int) { Pooling::ObjectPool::ReturnOrDestroy(Pooling::ObjectPool::Take(&original, &parent)); };
    // what is switched on waits for its start until the next frame
    auto reuseInFrame = [&](int) {
        reuse(0);
        RunFrame(0);
    };
    // an object that has lived for a frame
    auto& first = Pooling::ObjectPool::Take(&original, &parent);
    RunFrame(0);
    Pooling::ObjectPool::ReturnOrDestroy(first);
    // One full round before the counting, so that memory needed only on first use is already
    // there.
    reuseInFrame(0);
    // The frame is part of what is counted, so starting the behaviours mustn't allocate either.
    bool holds = AllocatesNothing("take and give back 20 nodes", reuseInFrame);

    // Here the frame is left out, as CallTime runs its own between the rounds.
    holds &= PrintBar("the same: time", CallTime([&] { reuse(0); }), 5, "us");
    DestroyAllScenes();
    return holds;
}

}

// Each check is run and prints its bars even if an earlier one failed; the exit code is 0 only if
// all hold.
int main()
{
    bool holds = CheckQueue();
    holds &= CheckDeliveries();
    holds &= CheckTranslations();
    holds &= CheckPools();
    return holds ? 0 : 1;
}
