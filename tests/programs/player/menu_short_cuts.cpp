#include "tests/programs/player/menu_short_cuts.h"

#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "app/meta/meta_tutorial_flag.h"
#include "engine/net/http_call.h"
#include "engine/scene/scene_search.h"
#include "meta/states/matching_info_state.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/private_meta_data.h"
#include "screens/meta_access.h"
#include "screens/social/guide/meta_tutorial.h"
#include "screens/social/guide/tutorial_view.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "tests/programs/player/other_device.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/servers.h"

namespace Walks
{

static auto& LocalStatistics() { return App::Client::ClientApp::Instance().ClientStatistics().LocalStatistics; }

Action SetBattlesPlayed(Words& words)
{
    return [count = words.Number("a count", 0, 1000)](Player&) {
        LocalStatistics().Clear();
        while (LocalStatistics().PlayedBattlesCount() < count)
            LocalStatistics().SetLastBattleResultPlace(10);
    };
}

Action FinishMetaTutorial(Words&)
{
    return [](Player&) { App::Client::Meta::IS_TUTORIAL_FINISHED.SetValue(true); };
}

// The account's scripts, and what this device remembers of them.
Action SkipGuide(Words&)
{
    using namespace App::Client::Meta;
    using namespace Mechanic::Profile::Model;
    return [](Player& player) {
        const auto data = [] { return MetaFacade::Find() ? &MetaFacade::Current().PrivateMetaDataHolder() : nullptr; };
        player.WaitUntil(60, [&]() -> Obstacle {
            return data() && data()->MetaData().Value() ? "" : "the client doesn't know its account";
        });
        if (const auto guide = Lib::Engine::FindFirst<Views::MetaTutorial>())
            guide->Cancel();
        data()->UpdateMetaData([](PrivateMetaData& own) {
            using enum TutorialScript;
            for (auto script : {Battle, Items, League, Finish})
                own.TutorialState.SetScriptState(script, TutorialScriptState::Cancelled);
        });
        data()->SendCurrentData();
        IS_TUTORIAL_FINISHED.SetValue(true);
        Views::TutorialView::IS_TUTORIAL_COMPLETED.SetValue(true);
    };
}

Action ExpectScripts(Words& words)
{
    using namespace Mechanic::Profile::Model;
    using enum TutorialScript;
    std::string expected;
    while (!words.IsAtEnd())
        expected += words.Word("the state of a script") + ' ';
    return [=](Player& player) {
        const OtherDevice device(player);
        player.WaitUntil(agreementLimit, [&]() -> Obstacle {
            const auto held = device.Ask<Mechanic::Meta::Models::PrivateMetaDataResult>(
                Mechanic::Meta::Calls::PrivateMetaDataRequest());
            std::string states;
            for (auto script : {Battle, Items, League, Finish})
                states += Lib::Engine::Format("{0} ", held.MetaData ? held.MetaData->TutorialState.GetState(script)
                                                                    : TutorialScriptState::None);
            return states == expected ? "" : "the server holds " + states;
        });
    };
}

Action DropQueue(Words&)
{
    return [](Player& player) {
        // whom it drops before it has told that he waits, joins again, once
        using namespace App::Client::Meta;
        const auto state = [] { return Views::StateOf<States::MatchingInfoState>().Value()->State; };
        for (int drops = 0; state() != Mechanic::Matching::Model::MatchingState::NoAvailableServers; ++drops)
        {
            if (drops == 30 || PostToMetaServer(player, "internal/v1/test/drop_queue", "{}").Status / 100 != 2)
                Fail("the meta server keeps its queue");
            player.Wait(1);
        }
    };
}

Action ExpectRating(Words& words)
{
    return [expected = words.Number("a count of stars", 0, 5)](Player&) {
        if (const auto stars = LocalStatistics().AppRating(); stars != expected)
            Fail(Lib::Engine::Format("the last rating is {0}", stars));
    };
}

}
