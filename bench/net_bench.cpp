// What sending costs: packing a snapshot, writing its record, and the thread of a UDP manager.

#include "allocations.h"
#include "bar.h"

#include "engine/describe/type_builder.h"
#include "engine/net/message_compression.h"
#include "engine/net/message_pack_codec.h"
#include "engine/net/network_stream.h"
#include "engine/net/udp_manager.h"

#include <chrono>
#include <ctime>
#include <random>
#include <thread>

using namespace Lib::Engine;

namespace
{

bool allHold = true;

struct Snapshot
{
    std::vector<std::uint8_t> Payload;
    std::int32_t Frame = 0;

    static void Describe(TypeBuilder<Snapshot>& type)
    {
        type.Define({FIELD(Payload, .Key = 0), FIELD(Frame, .Key = 1)});
    }
};

// The time of one call in nanoseconds, the best of ten rounds, and the allocations that it makes.
template <class Action>
void Measure(const std::string& what, double limit, double allocations, Action action)
{
    constexpr int rounds = 10, calls = 20'000;
    const std::size_t before = AllocationCount;
    const double time = FastestCall(rounds, calls, action);
    const auto made = static_cast<double>(AllocationCount - before) / (rounds * calls);
    allHold &= PrintBar(what.c_str(), time * 1e9, limit, "ns");
    allHold &= PrintBar((what + ", allocations").c_str(), made, allocations);
}

// Numbers and zeros as in real snapshots: about half of it can be saved.
std::vector<std::uint8_t> MakePayload(std::size_t size)
{
    std::minstd_rand random(1);
    std::vector<std::uint8_t> payload(size);
    for (std::size_t i = 0; i < size; ++i)
        payload[i] = i % 4 < 2 ? static_cast<std::uint8_t>(random()) : 0;
    return payload;
}

void MeasureMessages()
{
    const auto payload = MakePayload(500);
    Measure("pack 500 bytes", 1000, 1, [&] { PackMessage(payload); });

    const auto packed = PackMessage(payload);
    Measure("unpack 500 bytes", 1000, 1, [&] { UnpackMessage(packed); });

    const Snapshot snapshot{MakePayload(488), 12345};
    MessagePackWriter writer;
    WriteValue(writer, snapshot);
    Measure("write a snapshot's record", 200, 0, [&] {
        writer.Clear();
        WriteValue(writer, snapshot);
    });

    Streams::NativeBitOutputStream stream(8096);
    Measure("write 100 fields into a stream", 2000, 1, [&] {
        for (int i = 0; i < 50; ++i)
        {
            float angle = 12.5f;
            stream.Process(angle, Streams::CastType::Short, 100);
            stream.Process(i);
        }
        stream.ToArrayAndFlush();
    });
}

// The share of one core that a server without players takes. Waking every millisecond alone costs 5 %
// on a small virtual machine.
void MeasureThread()
{
    UdpManager server({.Key = "test"});
    server.Listen(0);
    const auto start = std::clock();
    std::this_thread::sleep_for(std::chrono::seconds(2));
    const double used = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    allHold &= PrintBar("thread of a waiting server", 100 * used / 2, 10, "% of a core");
}

}

int main()
{
    Types().Add<Snapshot>();
    Types().Seal();
    MeasureMessages();
    MeasureThread();
    return allHold ? 0 : 1;
}
