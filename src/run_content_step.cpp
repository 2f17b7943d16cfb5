/*
 * Builds the content of a source folder into a build folder and marks it with its hash.
 * RunContentStep registers importers and checks, then builds through BuildWithoutTag, which holds
 * back the build tag alone. AddHashToBuildTag writes the tag afterwards, past that wrapper, and
 * only if there were no faults.
 */
#include "content_step.h"

#include "client/presentation/actors/actor_view_checks.h"
#include "client/battle/identities/view_checks.h"
#include "config/app_settings/build_tag.h"
#include "config/content_checks.h"
#include "engine/base/error.h"
#include "engine/scene/node_files.h"
#include "engine/scene/start_content.h"
#include "tools/level/level_tool.h"

#include <cstdio>

using namespace Lib::Engine;

namespace
{

// The store knows the asset by its address and the folder by its path, so these two must change
// together.
constexpr auto tagAddress = "Resources/BuildTag";
constexpr auto tagPath = "Resources/BuildTag.asset";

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
        // The tag is dropped without an error, so the build step does not notice.
        if (path != tagPath)
            _build.Write(path, text);
    }

private:
    IContentFolder& _build;
};

}

// Programs of one version with unequal content have unequal tags.
static void AddHashToBuildTag(IContentFolder& build, const ContentBuild& content)
{
    auto* tag = content.Store->Load<App::Settings::BuildTag>(tagAddress);
    if (!tag)
        throw FileNotFoundError("The content has no Resources/BuildTag.");
    // Room for the plus sign, eight digits and the closing zero. A hash of 0x2a becomes
    // "+0000002a".
    char digits[10];
    std::snprintf(digits, sizeof digits, "+%08x", content.Hash);
    tag->Tag += digits;
    build.Write(tagPath, content.Store->TextOf(tagAddress, FileForm::Build));
}

ContentBuild RunContentStep(IContentFolder& source, IContentFolder& build, App::Level::MapShow* show)
{
    // Static, so that the pointer passed on below stays valid after the return.
    static NodeTreeReader trees;
    RegisterAllImporters();
    Mechanic::AddArtChecks();
    Mechanic::AddActorViewChecks();
    Mechanic::Battle::Impl::Client::AddViewChecks();
    BuildWithoutTag allElse(build);
    auto result = App::Level::BuildContentWithMaps(
        source, allElse, {.Trees = &trees, .BeforeLoad = LoadFirstFiles, .WithBakes = true}, {.Show = show});
    if (result.Faults.empty())
        AddHashToBuildTag(build, result);
    return result;
}
