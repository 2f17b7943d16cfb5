#include "tools/art/gltf/gltf_import.h"

#include "engine/assets/payload_files.h"
#include "engine/render/jpeg_file.h"
#include "engine/render/png_file.h"
#include "engine/render/texture_payload.h"
#include "tools/art/gltf/gltf_model.h"
#include "tools/art/model/model_writer.h"

#include <meshoptimizer.h>

#include <filesystem>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr float mostError = 0.05f; // as a share of a mesh's size

JpegPicture OpaquePicture(const std::string& file)
{
    if (!file.starts_with("\x89PNG"))
        return ReadJpeg(file);
    const auto png = ReadPng(file);
    JpegPicture picture{png.Width, png.Height};
    for (std::size_t i = 0; i < png.Pixels.size(); i += 4)
        picture.Pixels.push_back({png.Pixels[i], png.Pixels[i + 1], png.Pixels[i + 2], 255});
    return picture;
}

void GiveColorTexture(SourceFile& source, const std::string& address, const std::string& file)
{
    auto picture = OpaquePicture(file);
    GiveTexture(source, address, picture.Width, picture.Height, {.Repeats = true, .MipLevels = 0});
    source.AddBake({[address, picture = std::move(picture)](Bake& bake) {
        WriteTexturePayload(bake, address, picture.Width, picture.Height, picture.Pixels);
    }});
}

std::size_t TriangleCount(std::span<const MeshData> meshes)
{
    std::size_t corners = 0;
    for (auto& mesh : meshes)
        corners += mesh.Triangles.size();
    return corners / 3;
}

// Each mesh keeps its share.
std::vector<MeshData> WithinBudget(std::vector<MeshData> meshes, std::size_t budget)
{
    const auto all = TriangleCount(meshes);
    for (auto& mesh : meshes)
        if (auto* corners = reinterpret_cast<unsigned*>(mesh.Triangles.data()); corners && all > budget)
            mesh.Triangles.resize(
                meshopt_simplify(corners, corners, mesh.Triangles.size(), &mesh.Vertices[0].x, mesh.Vertices.size(),
                                 sizeof(Vector3), mesh.Triangles.size() / 3 * budget / all * 3, mostError, 0, nullptr));
    return meshes;
}

void GiveDetail(SourceFile& source, const ModelText& text, const std::shared_ptr<const GltfModel>& model,
                const ModelText::Detail& detail)
{
    GiveModel(source, model->Frame, detail.Suffix);
    source.AddBake({[=, place = text.BudgetPlace, address = source.Address() + detail.Suffix](Bake& bake) {
        const auto meshes = WithinBudget(model->Meshes, detail.Budget);
        if (const auto count = int(TriangleCount(meshes)); detail.IsMissedBy(count))
            bake.Report(place.Fault("at most " + std::to_string(detail.Budget) + " triangles", std::to_string(count)));
        WriteMeshes(bake, model->Frame, address, meshes);
    }});
}

}

void GiveGltfModel(SourceFile& source, const ModelText& text, bool withClips)
try
{
    const auto path = (std::filesystem::path(text.FilePlace.File).parent_path() / text.File).lexically_normal();
    const auto model = std::make_shared<const GltfModel>(
        ReadGltf(source, path, text.Frame, source.Address() + text.Details().front().Suffix));
    for (auto& detail : text.Details())
        GiveDetail(source, text, model, detail);
    for (auto& [address, file] : model->Textures)
        GiveColorTexture(source, address, file);
    if (withClips)
        for (auto& clip : model->Clips)
            GiveClip(source, clip);
}
catch (const Mistake& mistake)
{
    source.Report(text.FilePlace.Fault(mistake.Message(), mistake.Found));
}

}
