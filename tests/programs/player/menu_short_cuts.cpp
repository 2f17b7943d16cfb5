#include "tests/programs/player/menu_short_cuts.h"

#include "app/client/client_app.h"
#include "app/meta/meta_tutorial_flag.h"
#include "engine/net/http_call.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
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

Action DropQueue(Words&)
{
    return [](Player& player) {
        if (PostToMetaServer(player, "internal/v1/test/drop_queue", "{}").Status / 100 != 2)
            Fail("the meta server keeps its queue");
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
