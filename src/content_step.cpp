#include "content_step.h"

#include "battle/foundation/audio/audio_checks.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/replication/wire_form.h"
#include "client/battle/identities/view_checks.h"
#include "client/presentation/actors/actor_view_checks.h"
#include "client/presentation/effects/effect_checks.h"
#include "config/app_settings/build_tag.h"
#include "config/content_checks.h"
#include "config/resources/custom_lodestores_config.h"
#include "config/resources/resource_provider.h"
#include "config/static_init.h"
#include "engine/assets/bake.h"
#include "engine/assets/pack_writer.h"
#include "engine/base/error.h"
#include "engine/scene/node_files.h"
#include "engine/scene/start_content.h"
#include "importers.h"
#include "tools/level/level_tool.h"

using namespace Lib::Engine;

namespace
{

constexpr auto tagAddress = "Resources/BuildTag";
constexpr auto tagPath = "Resources/BuildTag.asset";
constexpr auto serversAddress = "Resources/LodestoressConfig";

// A program may start while the step runs again, as it does in each gallery. It must not find the tag without its hash.
class BuildWithoutTag final : public IContentFolder
{
public:
    explicit BuildWithoutTag(IContentFolder& build) : _build(build) {}

    std::vector<std::string> List() const override { return _build.List(); }
    std::string Read(const std::string& path) const override { return _build.Read(path); }
    void Delete(const std::string& path) override { _build.Delete(path); }

    void Write(const std::string& path, std::string_view text) override
    {
        if (path != tagPath)
            _build.Write(path, text);
    }

private:
    IContentFolder& _build;
};

}

// Programs of one version have one tag if their content is equal, and the form of their snapshots.
static void AddHashToBuildTag(IContentFolder& build, const ContentBuild& content)
{
    auto* tag = content.Store->Load<App::Settings::BuildTag>(tagAddress);
    if (!tag)
        throw FileNotFoundError("The content has no Resources/BuildTag.");
    SourceHash hash;
    hash.Add(std::to_string(content.Hash));
    hash.Add(ECS::Serialization::WireFormOf(Mechanic::Battle::ReplicatedBattleTypes().All()));
    tag->Tag += "+" + hash.Text().substr(0, 8);
    build.Write(tagPath, content.Store->TextOf(tagAddress, FileForm::Build));
}

// After the hash: a build has the same tag wherever its packs lie.
static void NameServers(IContentFolder& build, const ContentBuild& content, std::vector<std::string> urls)
{
    auto* config = content.Store->Load<Resources::CustomLodestoresConfig>(serversAddress);
    if (!config)
        throw FileNotFoundError("The content has no Resources/LodestoressConfig.");
    for (auto& url : urls)
        if (!url.ends_with('/'))
            url += '/';
    config->Urls = std::move(urls);
    build.Write(std::string(serversAddress) + ".asset", content.Store->TextOf(serversAddress, FileForm::Build));
}

// Pictures show views, and those ask for configs. Who goes on with other content in this process must not find them.
static void ForgetConfigs()
{
    Resources::ResourceProvider::SetInstance(nullptr);
    Mechanic::StaticInitConfigs();
}

ContentBuild RunContentStep(IContentFolder& source, IContentFolder& build, App::Level::MapShow* show,
                            const std::vector<std::string>& packsUrls)
{
    static NodeTreeReader trees;
    RegisterAllImporters();
    Mechanic::AddWholeGameChecks();
    Mechanic::AddActorViewChecks();
    Mechanic::AddEffectChecks();
    App::Client::Battle::Audio::AddAudioChecks();
    Mechanic::Battle::Impl::Client::AddViewChecks();
    BuildWithoutTag allElse(build);
    PackWriter packs(source, allElse, packsUrls.empty() ? PackForm::Open : PackForm::Compressed);
    auto result = App::Level::BuildContentWithMaps(
        source, packs, {.Trees = &trees, .BeforeLoad = LoadFirstFiles, .WithBakes = true}, {.Show = show});
    ForgetConfigs();
    std::ranges::move(packs.Finish(*result.Store), std::back_inserter(result.Faults));
    if (!result.Faults.empty())
        return result;
    AddHashToBuildTag(build, result);
    if (!packsUrls.empty())
        NameServers(build, result, packsUrls);
    return result;
}
