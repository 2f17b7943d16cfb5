#include "engine/render/mesh_payload.h"

#include "engine/base/error.h"

#include <cstring>

namespace Lib::Engine
{

static std::string_view Take(std::string_view& bytes, std::size_t count)
{
    if (count > bytes.size())
        throw FormatError("It ends inside a list.");
    auto taken = bytes.substr(0, count);
    bytes.remove_prefix(count);
    return taken;
}

std::string EncodeMesh(const MeshData& data)
{
    std::string bytes;
    MeshData::VisitLists(data, [&]<class T>(const std::vector<T>& list) {
        const auto length = static_cast<std::uint32_t>(list.size());
        bytes.append(reinterpret_cast<const char*>(&length), sizeof length);
        if (!list.empty())
            bytes.append(reinterpret_cast<const char*>(list.data()), list.size() * sizeof(T));
    });
    return bytes;
}

MeshData DecodeMesh(std::string_view bytes)
{
    MeshData data;
    MeshData::VisitLists(data, [&]<class T>(std::vector<T>& list) {
        std::uint32_t length = 0;
        std::memcpy(&length, Take(bytes, sizeof length).data(), sizeof length);
        const auto elements = Take(bytes, length * sizeof(T));
        list.resize(length);
        if (!list.empty())
            std::memcpy(list.data(), elements.data(), elements.size());
    });
    if (!bytes.empty())
        throw FormatError("It goes on after its last list.");
    try
    {
        data.Check();
    }
    catch (const ArgumentError& error)
    {
        throw FormatError(error.Message());
    }
    return data;
}

}
