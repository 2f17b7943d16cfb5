#include "server/tutorial/register_types.h"

#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "engine_support/localization/localization_checks.h"
#include "engine_support/localization/localization_config.h"
#include "server/tutorial/battle_tutorial_manager.h"

#include <set>

namespace Mechanic::Battle::Tutorial
{

// Telemetry would add up two stages of one name.
static void CheckScripts(Lib::Engine::ContentInspection& content)
{
    content.ForEach<BattleTutorialManager>([&](BattleTutorialManager& script) {
        std::set<std::string> names;
        for (auto& stage : script.Stages())
            if (!stage)
                content.Report(script, "_stages", "a stage", "none");
            else if (!names.insert(stage->StageUID).second)
                content.Report(script, "_stages", "a StageUID that no other stage has", stage->StageUID);
            else
                content.ForEach<Lib::Localization::LocalizationConfig>([&](auto& languages) {
                    CheckKeysIn("{{" + stage->TutorialMessageLocalizationId() + "}}", content, script,
                                "_stages[" + stage->StageUID + "]._localizationId", languages);
                });
    });
}

void RegisterTutorialTypes(Lib::Engine::TypeTable& types)
{
    Lib::Engine::ContentChecks::Add("tutorial scripts", &CheckScripts);

    types.Add<ATutorialBanner>();
    types.Add<ATutorialText>();
    types.Add<PointMarker>();
    types.Add<SpawnVfx>();

    types.Add<ABattleTutorialStage>();
    types.Add<ShowBannerStage>();
    types.Add<GoToPointStage>();
    types.Add<SpawnStage>();
    types.Add<WaitForEquipmentStage>();
    types.Add<WaitForCastStage>();
    types.Add<BattleTutorialManager>();
}

}
