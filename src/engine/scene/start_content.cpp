#include "engine/scene/start_content.h"

#include "engine/assets/catalogue.h"
#include "engine/assets/content_build.h"
#include "engine/assets/content_list.h"
#include "engine/assets/content_pack.h"
#include "engine/assets/pack_writer.h"
#include "engine/assets/palette.h"
#include "engine/assets/payload_files.h"
#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/base/folders.h"
#include "engine/scene/layers.h"
#include "engine/scene/node_files.h"
#include "engine/scene/scene_loading.h"

namespace Lib::Engine
{

namespace
{

struct Content
{
    std::shared_ptr<IContentFolder> Folder;
    NodeTreeReader Trees;
    std::unique_ptr<AssetStore> Store;
};

std::unique_ptr<Content>& Current()
{
    static auto& content = *new std::unique_ptr<Content>;
    return content;
}

// What the content step wrote has no mistakes, or this isn't it.
void Refuse(const ContentFault& fault) { throw FormatError(fault.Text()); }

std::unique_ptr<IContentFolder> Built(IContentFolder& source)
{
    auto built = std::make_unique<MemoryFolder>();
    NodeTreeReader trees;
    auto result = BuildContent(source, *built, {.Trees = &trees, .BeforeLoad = LoadFirstFiles});
    for (auto& fault : result.Faults)
        EngineLog::Error("{0}", fault);
    return built;
}

// Packs that lie in the build can be read from the start, as its open files can.
void StartCatalogue(AssetStore& store, const IContentFolder& built)
{
    auto packs = ReadPackDescriptions(built, Refuse);
    if (auto* disk = dynamic_cast<const DiskFolder*>(&built))
        for (auto& pack : packs)
            pack.Id = disk->Root() / PackWriter::PackFolder / pack.Id;
    Catalogue::Start(store, packs);
    for (auto& pack : packs)
        if (auto file = PackFile::Open(pack.Id))
            KnownPacks::Add(std::move(file));
}

}

void LoadFirstFiles(AssetStore& store)
{
    LoadLayerNames(store);
    Palette::LoadTheme(store);
}

AssetStore& StartContent()
{
    return StartContent(std::make_unique<DiskFolder>(CurrentFolders().Content), FileForm::Build);
}

AssetStore& StartContent(std::unique_ptr<IContentFolder> folder, FileForm form)
{
    StopContent();
    auto content = std::make_unique<Content>();
    std::shared_ptr built = form == FileForm::Source ? Built(*folder) : std::move(folder);
    content->Folder = std::make_shared<PackedFolder>(built);
    SetPayloadFolder(content->Folder);
    content->Store =
        std::make_unique<AssetStore>(*content->Folder, ContentList::FromText(content->Folder->Read(CatalogueFile)));
    content->Store->SetTreeReader(content->Trees);
    LoadFirstFiles(*content->Store);
    StartCatalogue(*content->Store, *built);
    Current() = std::move(content);
    return *Current()->Store;
}

void StartContent(std::map<std::string, std::string> files)
{
    files.try_emplace("Project.asset", R"({ "$type": "ProjectSettings" })");
    StartContent(std::make_unique<MemoryFolder>(std::move(files)), FileForm::Source);
}

void StopContent()
{
    DropSceneLoads();
    Catalogue::Stop();
    SetPayloadFolder(nullptr);
    Current().reset();
}

}
