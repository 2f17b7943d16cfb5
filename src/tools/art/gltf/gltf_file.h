#pragma once

#include "engine/base/vectors.h"
#include "tools/art/text/words.h"

#include <tiny_gltf.h>

namespace Lib::Engine
{
class SourceFile;
}

namespace Lib::Art
{

// The tables of a glTF 2.0 file, and checked ways into them. Whatever is wrong is a Mistake.
class GltfFile : public tinygltf::Model
{
public:
    // It reads nothing but files of the content.
    GltfFile(Engine::SourceFile& source, const std::string& path);

    template <class T>
    static const T& At(const std::vector<T>& table, int index, const char* kind)
    {
        RequireIndex(index, table.size(), kind);
        return table[index];
    }
    static void RequireIndex(std::int64_t index, std::size_t count, const char* kind);

    // An accessor's elements, a matrix as its columns. Missing parts are 0, but a missing fourth one is 1.
    std::vector<Engine::Vector4> Elements(int accessor) const;

    // the bytes of its PNG or JPEG file
    std::string ImageFile(int texture) const;

private:
    std::string_view BytesOf(int bufferView) const;
};

// A number of the file that the game can work with.
float Finite(double number);

}
