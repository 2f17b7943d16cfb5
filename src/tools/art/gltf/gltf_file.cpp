#include "tools/art/gltf/gltf_file.h"

#include "engine/assets/importer.h"
#include "engine/base/text.h"

#include <cstring>
#include <filesystem>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr std::size_t mostElements = 1 << 22; // a float counts these exactly
constexpr double largestNumber = 1e7;

// What a file asks for, by paths that count from its own folder.
struct Neighbours
{
    SourceFile& Source;
    std::filesystem::path Folder;
    std::string Missing{};

    const std::string* Find(const std::string& name)
    {
        auto* bytes = Source.Include((Folder / name).lexically_normal());
        if (!bytes && Missing.empty())
            Missing = name;
        return bytes;
    }

    tinygltf::FsCallbacks Callbacks()
    {
        auto exists = [](const std::string& name, void* self) { return !!static_cast<Neighbours*>(self)->Find(name); };
        auto read = [](std::vector<unsigned char>* bytes, std::string*, const std::string& name, void* self) {
            auto* found = static_cast<Neighbours*>(self)->Find(name);
            if (found)
                bytes->assign(found->begin(), found->end());
            return found != nullptr;
        };
        tinygltf::FsCallbacks all;
        all.FileExists = exists;
        all.ExpandFilePath = [](const std::string& name, void*) { return name; };
        all.ReadWholeFile = read;
        all.user_data = this;
        // Newer versions of the library read the disk by themselves unless all are set, and have one more, for sizes.
        all.WriteWholeFile = [](std::string*, const std::string&, const std::vector<unsigned char>&, void*) {
            return false;
        };
        [](auto& newer) {
            if constexpr (requires { newer.GetFileSizeInBytes; })
                newer.GetFileSizeInBytes = [](std::size_t* size, std::string*, const std::string&, void*) {
                    *size = 0; // not too large
                    return true;
                };
        }(all);
        return all;
    }
};

// The library hands out the bytes of a buffer view without having checked its range, so those are read later.
bool KeepImageFile(tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* bytes,
                   int length, void*)
{
    if (image->bufferView < 0)
        image->image.assign(bytes, bytes + length);
    return true;
}

template <class T>
float PartAt(const char* bytes, bool isNormalized)
{
    T value;
    std::memcpy(&value, bytes, sizeof value);
    if (isNormalized && std::is_integral_v<T>)
        return std::max(float(value) / float(std::numeric_limits<T>::max()), -1.0f);
    return Finite(value);
}

using PartReader = float (*)(const char* bytes, bool isNormalized);

PartReader ReaderOf(int componentType)
{
    switch (componentType)
    {
    case TINYGLTF_COMPONENT_TYPE_BYTE:
        return PartAt<std::int8_t>;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
        return PartAt<std::uint8_t>;
    case TINYGLTF_COMPONENT_TYPE_SHORT:
        return PartAt<std::int16_t>;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
        return PartAt<std::uint16_t>;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
        return PartAt<std::uint32_t>;
    case TINYGLTF_COMPONENT_TYPE_FLOAT:
        return PartAt<float>;
    }
    throw Mistake("a known kind of number", std::to_string(componentType));
}

}

float Finite(double number)
{
    if (!(std::abs(number) <= largestNumber))
        throw Mistake("numbers of a model's size", ToText(number));
    return float(number);
}

GltfFile::GltfFile(SourceFile& source, const std::string& path)
{
    auto* bytes = source.Include(path);
    if (!bytes)
        throw Mistake("a file of the content", '"' + path + '"');

    Neighbours neighbours{source, std::filesystem::path(path).parent_path()};
    tinygltf::TinyGLTF reader;
    reader.SetFsCallbacks(neighbours.Callbacks());
    reader.SetImageLoader(KeepImageFile, nullptr);

    std::string error, warning;
    const auto length = unsigned(bytes->size());
    const bool isRead =
        path.ends_with(".gltf")
            ? reader.LoadASCIIFromString(this, &error, &warning, bytes->data(), length, "")
            : reader.LoadBinaryFromMemory(this, &error, &warning, reinterpret_cast<const unsigned char*>(bytes->data()),
                                          length);
    if (!extensionsRequired.empty())
        throw Mistake("no required extension", extensionsRequired.front());
    if (!neighbours.Missing.empty())
        throw Mistake("a file of the content", '"' + neighbours.Missing + '"');
    if (!isRead)
        throw Mistake("a glTF 2.0 file", error.substr(0, error.find('\n')));
}

void GltfFile::RequireIndex(std::int64_t index, std::size_t count, const char* kind)
{
    if (index < 0 || std::size_t(index) >= count)
        throw Mistake("one of its " + std::to_string(count) + " " + kind, "the index " + std::to_string(index));
}

std::string_view GltfFile::BytesOf(int bufferView) const
{
    auto& view = At(bufferViews, bufferView, "buffer views");
    auto& data = At(buffers, view.buffer, "buffers").data;
    if (view.byteOffset > data.size() || view.byteLength > data.size() - view.byteOffset)
        throw Mistake("a view inside its buffer", "the view " + std::to_string(bufferView));
    return {reinterpret_cast<const char*>(data.data()) + view.byteOffset, view.byteLength};
}

std::vector<Vector4> GltfFile::Elements(int index) const
{
    auto& accessor = At(accessors, index, "accessors");
    if (accessor.sparse.isSparse)
        throw Mistake("no sparse accessor", "the accessor " + std::to_string(index));

    const auto read = ReaderOf(accessor.componentType);
    const auto bytes = BytesOf(accessor.bufferView);
    const std::size_t parts = std::max(tinygltf::GetNumComponentsInType(accessor.type), 1);
    const std::size_t partSize = tinygltf::GetComponentSizeInBytes(accessor.componentType);
    const std::size_t stride = std::max(bufferViews[accessor.bufferView].byteStride, parts * partSize);
    if (accessor.count == 0 || accessor.count > mostElements || accessor.byteOffset > bytes.size() ||
        stride > bytes.size() + 256 ||
        accessor.byteOffset + (accessor.count - 1) * stride + parts * partSize > bytes.size())
        throw Mistake("an accessor inside its view", "the accessor " + std::to_string(index));

    std::vector<Vector4> elements;
    for (std::size_t i = 0; i < accessor.count; ++i)
        for (std::size_t part = 0; part < parts; ++part)
        {
            if (part % 4 == 0)
                elements.emplace_back(0, 0, 0, 1);
            elements.back()[int(part % 4)] =
                read(&bytes[accessor.byteOffset + i * stride + part * partSize], accessor.normalized);
        }
    return elements;
}

std::string GltfFile::ImageFile(int texture) const
{
    auto& image = At(images, At(textures, texture, "textures").source, "images");
    return image.bufferView >= 0 ? std::string(BytesOf(image.bufferView))
                                 : std::string(image.image.begin(), image.image.end());
}

}
