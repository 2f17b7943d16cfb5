#include "importers.h"

#include "engine/audio/audio_importers.h"
#include "engine/render/import/mesh_importer.h"
#include "engine/render/import/png_importer.h"
#include "engine/render/import/shader_importers.h"
#include "engine/render/import/svg_importer.h"
#include "engine/scene/start_content.h"
#include "engine/ui/text/font_importer.h"
#include "start_up.h"
#include "tools/art/clip/clip_text.h"
#include "tools/art/clip/controller_text.h"
#include "tools/art/model/model_importer.h"
#include "tools/art/picture/picture_importer.h"
#include "tools/art/sound/sound_importer.h"

using namespace Lib::Engine;

void RegisterAllImporters()
{
    RegisterAudioImporters();
    Lib::Art::RegisterSoundImporter();
    RegisterShaderImporter();
    RegisterPaintingImporter();
    RegisterMeshImporter();
    RegisterPngImporter();
    RegisterSvgImporter();
    RegisterFontImporter();
    Lib::Art::RegisterModelImporter();
    Lib::Art::RegisterClipImporter();
    Lib::Art::RegisterControllerImporter();
    Lib::Art::RegisterPictureImporter();
}

void StartGameContent(const std::string& sourceFolder)
{
    RegisterAllImporters();
    ContinueWithContent(StartContent(std::make_unique<DiskFolder>(sourceFolder), FileForm::Source));
}
