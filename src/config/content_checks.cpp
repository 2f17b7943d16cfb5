/*
 * Checks that A/B variants fit their defaults, that there is no second root config, and that flags
 * don't mix two tags. AddConfigChecks registers the three checks. Each reports what it finds to
 * the ContentInspection that it is given and carries on, so one run can show several problems.
 * CheckVariants does the most: it collects the known flags, then compares each flagged file and
 * its nested objects with the file at the same path without the flag.
 */
#include "config/content_checks.h"

#include "config/ab/ab_config.h"
#include "config/ab/flag_config.h"
#include "config/game_config/game_config.h"
#include "config/resources/resource_provider.h"
#include "engine/assets/content_checks.h"
#include "engine_support/scene/ab_parsing.h"

#include <set>

namespace Mechanic
{

using namespace Lib::Engine;

namespace
{

using File = const LoadedFile&;

// Keeps the files that are loaded, have a main object and have a resource path. The pointers lead
// to the store's own files, so they are of use only while it keeps them.
std::vector<const LoadedFile*> PreloadedAssets(AssetStore& store)
{
    std::vector<const LoadedFile*> files;
    for (auto& file : store.Files().Files())
        if (auto* loaded = store.Find(file.Address);
            loaded && loaded->Main && Resources::ResourcePathOf(file.Id).has_value())
            files.push_back(loaded);
    return files;
}

// The main object of a file is found by its name.
void CheckNestedNames(ContentInspection& content, File file)
{
    // A mere suffix counts too: a nested Potion in a file named FirePotion is reported. So is an
    // empty nested name, since any name ends with it.
    for (auto& nested : file.Nested)
        if (file.File.Name().ends_with(nested.Name))
            content.Report(*nested.Object, "", "a name that the file's name does not end with", nested.Name);
}

void CheckClass(ContentInspection& content, const Asset& variant, const Asset& original)
{
    if (&TypeOf(variant) != &TypeOf(original))
        content.Report(variant, "", "the class of its default, " + TypeOf(original).Name, TypeOf(variant).Name);
}

// Each nested object is a variant of the one with the same name, its own flag left out.
void CheckNestedVariants(ContentInspection& content, File variant, File original)
{
    // Originals that already have a match in this file. If the original holds Drink, both Drink
    // and Drink#A in the variant file match it, and the second one is reported.
    std::set<const Asset*> seen;
    for (auto& nested : variant.Nested)
        for (auto& [name, object] : original.Nested)
        {
            // The plain name is tried as well, because a nested object may go without a flag of
            // its own. One that matches nothing in the original isn't reported.
            if (name != nested.Name && name != ABParsing::Parse(nested.Name).Path)
                continue;
            CheckClass(content, *nested.Object, *object);
            if (!seen.insert(object.get()).second)
                content.Report(*nested.Object, "", "one variant of " + name + " for the flag", "a second one");
        }
}

void CheckVariants(ContentInspection& content)
{
    std::set<std::string, std::less<>> flags;
    content.ForEach<FlagConfig>([&](FlagConfig& config) { flags.insert(config.Flag()); });

    for (auto* file : PreloadedAssets(content.Store()))
    {
        // Stands before the flag test, because this rule holds for defaults and variants alike.
        CheckNestedNames(content, *file);
        // Preloaded/Potion#A splits into the path Preloaded/Potion and the flag A. A file without
        // a flag is itself a default and has nothing to be compared with.
        const auto [path, flag] = ABParsing::Parse(file->File.Address);
        if (!flag)
            continue;
        // An unknown flag doesn't end the work on this file; it is still compared with its
        // default.
        if (!flags.contains(*flag))
            content.Report(*file->Main, "", "a flag that has a FlagConfig", std::string(*flag));
        auto* original = content.Store().Find(path);
        // Without a default the rest is skipped, since the calls below dereference original->Main.
        if (!original || !original->Main)
        {
            content.Report(*file->Main, "", "a default config at " + std::string(path), "none");
            continue;
        }
        CheckClass(content, *file->Main, *original->Main);
        CheckNestedVariants(content, *file, *original);
    }
}

// The game takes the first one that it finds.
void CheckRootConfig(ContentInspection& content)
{
    // Kept across the callbacks, so each further config without a flag is reported beside the
    // first. If there is none at all, this check reports nothing.
    const Battle::Impl::Shared::Configs::GameConfig* root = nullptr;
    content.ForEach<Battle::Impl::Shared::Configs::GameConfig>([&](auto& config) {
        if (ABParsing::GetABFlag(config))
            return;
        if (root)
            content.Report(config, "", "a single GameConfig without an A/B flag",
                           "a second one beside " + root->Name());
        else
            root = &config;
    });
}

void CheckFlagTags(ContentInspection& content)
{
    content.ForEach<FlagConfig>([&](FlagConfig& config) {
        // One of the two tags passes, and so does neither.
        if (config.HasAnyOf(FlagConfig::Tag::Battle) && config.HasAnyOf(FlagConfig::Tag::BattleSoft))
            content.Report(config, "Tags", "Battle or BattleSoft", "both");
    });
}

}

void AddConfigChecks()
{
    ContentChecks::Add("A/B variants", &CheckVariants);
    ContentChecks::Add("root config", &CheckRootConfig);
    ContentChecks::Add("flag tags", &CheckFlagTags);
}

}
