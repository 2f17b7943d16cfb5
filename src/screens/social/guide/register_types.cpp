#include "screens/social/guide/register_types.h"

#include "config/meta/meta_tutorial_config.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "screens/social/guide/meta_tutorial.h"
#include "screens/social/guide/tutorial_scripts.h"
#include "screens/social/guide/tutorial_view.h"

#include <set>

namespace App::Client::Meta::Views
{

// A script waits for these by name, and in vain if no screen has them.
static void CheckTargets(Lib::Engine::ContentInspection& content)
{
    std::set<std::string> names;
    content.ForEach<TutorialUITarget>([&](TutorialUITarget& target) { names.insert(target.TutorialName()); });
    content.ForEach<Configs::MetaTutorialConfig>([&](Configs::MetaTutorialConfig& config) {
        const auto check = [&](std::string_view member, std::string name) {
            if (!names.contains(name))
                content.Report(config, member, "an element that has the name \"" + name + '"', "none");
        };
        check("SharedParams.StartBattleButtonName", config.SharedParams.StartBattleButtonName);
        for (auto* name : Targets::All)
            check("", name);
    });
}

void RegisterGuideTypes(Lib::Engine::TypeTable& types)
{
    types.Add<TutorialPointer>();
    types.Add<TutorialFocus>();
    types.Add<MetaTutorial>();
    types.Add<TutorialView>();
    Lib::Engine::ContentChecks::Add("targets of the guide", &CheckTargets);
}

}
