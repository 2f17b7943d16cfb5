#include "engine/render/import/mesh_importer.h"

#include "engine/assets/importer.h"
#include "engine/assets/payload_files.h"
#include "engine/render/mesh_payload.h"

#include <render_makers.h>

namespace Lib::Engine
{

static void DescribeMesh(SourceFile& source)
{
    const auto payload = PayloadPath(source.Address());
    source.GiveAsset("Mesh", {{"Payload", payload}});
    source.AddBake(
        {[payload, bytes = source.Bytes()](Bake& bake) { bake.WritePayload(payload, EncodeMesh(DecodeMesh(bytes))); }});
}

void RegisterMeshImporter() { Importers::Add({.Ending = ".mesh", .Makers = renderMakers, .Describe = DescribeMesh}); }

}
