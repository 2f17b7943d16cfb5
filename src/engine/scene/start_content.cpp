#include "engine/scene/start_content.h"

#include "engine/assets/catalogue.h"
#include "engine/assets/content_build.h"
#include "engine/assets/content_list.h"
#include "engine/assets/content_pack.h"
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
    std::unique_ptr<IContentFolder> Folder;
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
    SetPayloadFolder(built);
    content->Folder = std::make_unique<PackedFolder>(built);
    content->Store =
        std::make_unique<AssetStore>(*content->Folder, ContentList::FromText(content->Folder->Read(CatalogueFile)));
    content->Store->SetTreeReader(content->Trees);
    LoadFirstFiles(*content->Store);
    Catalogue::Start(*content->Store, ReadPackDescriptions(*content->Folder, Refuse));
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
