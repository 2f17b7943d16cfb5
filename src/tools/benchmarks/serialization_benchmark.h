#pragma once

#include "engine/base/vectors.h"
#include "engine/net/message_pack_writer.h"
#include "tools/benchmarks/base_benchmark.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace App::Benchmarks
{

// MessagePack by the type tables: of plain vectors, of vectors behind an interface, and bare floats to compare with.
class SerializationBenchmark final : public BaseBenchmark
{
public:
    using Vector3 = Lib::Engine::Vector3;

    class IVectorHolder
    {
    public:
        virtual ~IVectorHolder() = default;
        virtual Vector3 Vector() const = 0;

        static void Describe(Lib::Engine::TypeBuilder<IVectorHolder>& type);
    };

    class VectorHolder final : public IVectorHolder
    {
    public:
        Vector3 Vector() const override { return _vector; }
        void SetVector(Vector3 vector) { _vector = vector; }

        static void Describe(Lib::Engine::TypeBuilder<VectorHolder>& type);

    private:
        Vector3 _vector{0, 0, 0};
    };

    // The cases. Each stream holds what was written last.
    void SerializeVectors(const std::vector<Vector3>& vectors);
    void SerializeHolders(const std::vector<std::unique_ptr<IVectorHolder>>& holders);
    std::vector<Vector3> DeserializeVectors() const;
    // No message names a class, so the reader has to.
    std::vector<std::unique_ptr<VectorHolder>> DeserializeHolders() const;
    // x, y and z of each, little-endian
    std::span<const std::uint8_t> ManualSerializeVectors(std::span<const Vector3> vectors);

    static void Describe(Lib::Engine::TypeBuilder<SerializationBenchmark>& type);

private:
    void RunAllBenchmarks() override;

    std::vector<Vector3> _vectors;
    std::vector<std::unique_ptr<IVectorHolder>> _vectorHolders;
    Lib::Engine::MessagePackWriter _serializedVectors;
    Lib::Engine::MessagePackWriter _serializedHolders;
    std::vector<std::uint8_t> _bareVectors;
};

}
