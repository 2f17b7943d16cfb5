/*
 * Times writing and reading 1000 vectors as MessagePack, both plain and behind an interface, and
 * writing the same floats by hand for comparison. RunAllBenchmarks prepares the inputs and then
 * runs the cases in an order that matters: the reading ones take their bytes from the writers that
 * the writing ones have filled.
 */
#include "tools/benchmarks/serialization_benchmark.h"

#include "engine/describe/type_builder.h"
#include "engine/net/data_stream.h"
#include "engine/net/message_pack_codec.h"

using namespace Lib::Engine;

namespace App::Benchmarks
{

void SerializationBenchmark::IVectorHolder::Describe(TypeBuilder<IVectorHolder>& type) { type.Define<>({}); }

void SerializationBenchmark::VectorHolder::Describe(TypeBuilder<VectorHolder>& type)
{
    type.Define<IVectorHolder>({FIELD(_vector, .Key = 0)});
}

void SerializationBenchmark::Describe(TypeBuilder<SerializationBenchmark>& type) { type.Define<BaseBenchmark>({}); }

void SerializationBenchmark::RunAllBenchmarks()
{
    // Set up anew each time, so that every run of the benchmark starts from zero vectors and new
    // holders.
    _vectors.assign(1000, {0, 0, 0});
    _vectorHolders.resize(1000);
    for (auto& holder : _vectorHolders)
        holder = std::make_unique<VectorHolder>();

    RunBenchmark([this] { SerializeVectors(_vectors); }, "Serialize 1000 Vectors");
    RunBenchmark([this] { SerializeHolders(_vectorHolders); }, "Serialize 1000 Vector Holders");
    // The vectors read are dropped within the case, so freeing them is timed too. The same goes
    // for the holders below.
    RunBenchmark([this] { DeserializeVectors(); }, "Deserialize 1000 Vectors");
    RunBenchmark([this] { DeserializeHolders(); }, "Deserialize 1000 Vector Holders");
    RunBenchmark([this] { ManualSerializeVectors(_vectors); }, "Manual Serialize 1000 Vectors");
}

void SerializationBenchmark::SerializeVectors(const std::vector<Vector3>& vectors)
{
    // Without this a repeated case would append another message, and the buffer would grow from
    // run to run.
    _serializedVectors.Clear();
    WriteValue(_serializedVectors, vectors);
}

void SerializationBenchmark::SerializeHolders(const std::vector<std::unique_ptr<IVectorHolder>>& holders)
{
    _serializedHolders.Clear();
    WriteValue(_serializedHolders, holders);
}

std::vector<Vector3> SerializationBenchmark::DeserializeVectors() const
{
    // A new reader for each call starts at the first byte, so the case can be repeated on the same
    // message.
    MessagePackReader reader(_serializedVectors.Bytes());
    return ReadValue<std::vector<Vector3>>(reader);
}

std::vector<std::unique_ptr<SerializationBenchmark::VectorHolder>> SerializationBenchmark::DeserializeHolders() const
{
    MessagePackReader reader(_serializedHolders.Bytes());
    return ReadValue<std::vector<std::unique_ptr<VectorHolder>>>(reader);
}

std::span<const std::uint8_t> SerializationBenchmark::ManualSerializeVectors(std::span<const Vector3> vectors)
{
    // Sized for everything up front: 1000 vectors of 3 floats of 4 bytes take 12,000 bytes.
    Streams::DataStreamWriter buffer(std::int32_t(vectors.size() * 3 * sizeof(float)));
    for (auto& vector : vectors)
    {
        buffer.Write(vector.x);
        buffer.Write(vector.y);
        buffer.Write(vector.z);
    }
    const auto bytes = buffer.GetNativeSlice(0, buffer.Length());
    // Copied into the member because the buffer ends with this method. The returned span holds
    // until the next call.
    _bareVectors.assign(bytes.begin(), bytes.end());
    return _bareVectors;
}

}
