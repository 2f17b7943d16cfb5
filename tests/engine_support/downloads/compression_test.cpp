#include "engine/base/error.h"
#include "engine_support/downloads/compression.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;
using namespace Lib::Engine::Utils;

using Bytes = std::vector<std::uint8_t>;

TEST(Compression, GivesBackWhatItPacked)
{
    for (std::size_t size : {0u, 1u, 100'000u})
    {
        Bytes data(size);
        for (std::size_t i = 0; i < size; i++)
            data[i] = static_cast<std::uint8_t>(i * i >> 3);
        auto packed = Compression::Compress(data);
        EXPECT_EQ(Bytes(packed.begin(), packed.begin() + 3), (Bytes{0x1F, 0x8B, 8}));
        EXPECT_EQ(Compression::Decompress(packed), data);

        // streams behind one another are one stream
        auto twice = packed;
        twice.insert(twice.end(), packed.begin(), packed.end());
        EXPECT_EQ(Compression::Decompress(twice).size(), 2 * size);
    }
}

TEST(Compression, RefusesDamagedStreams)
{
    const auto packed = Compression::Compress(Bytes(50'000, 7));
    for (std::size_t length = 0; length < packed.size(); length++)
        EXPECT_THROW(Compression::Decompress(std::span(packed).first(length)), FormatError) << length;

    auto wrong = packed;
    wrong[wrong.size() - 8] ^= 1; // the checksum
    EXPECT_THROW(Compression::Decompress(wrong), FormatError);
}
