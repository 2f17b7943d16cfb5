// Checks that a config is looked up once after a change of the A/B flags, however often it is read.

#include "bar.h"
#include "config/ab/ab.h"
#include "config/game_config/game_config.h"
#include "engine/base/engine_log.h"
#include "tests/support/preload.h"

using namespace Lib::Engine;
using Mechanic::AB;
using Mechanic::ABConfigContext;
using Mechanic::Battle::Impl::Shared::Configs::GameConfig;

namespace
{

// Every look-up among two variants for active flags leaves one entry.
class EntryCounter final : public LogHandler
{
public:
    // Both overrides raise it, so an entry about an exception counts like an ordinary one.
    int Entries = 0;

    void LogFormat(LogType, const ILogContext*, std::string_view, const std::vector<FormatArgument>&) override
    {
        ++Entries;
    }
    void LogException(const std::exception_ptr&, const ILogContext*) override { ++Entries; }
};

}

int main()
{
    Preload::AddTypes<>();
    constexpr const char* config = R"({ "$type": "GameConfig" })";
    constexpr const char* flag = R"({ "$type": "FlagConfig" })";
    Preload preload({{"Flags/A.asset", flag},
                     {"Flags/B.asset", flag},
                     {"Game.asset", config},
                     {"Game#A.asset", config},
                     {"Game#B.asset", config}});
    // Taken before the flags change, so the loop reads through an object that already exists and
    // has to notice the change by itself.
    const AB<GameConfig> game = Preload::Resources().FindAtPath<GameConfig>("Game");

    // Put in place after the content is loaded, so that entries from loading aren't counted.
    auto counter = std::make_shared<EntryCounter>();
    auto before = EngineLog::SetHandler(counter);
    // Both flags have a variant of the config, Game#A and Game#B, so a look-up has two to choose
    // from and leaves its entry.
    ABConfigContext::SetClientFlags({"A", "B"});
    float sum = 0;
    for (int i = 0; i < 1000; ++i)
        sum += game->GeneralConfig.InterestRadius;
    EngineLog::SetHandler(before);

    // No entry at all would stay within the bar of 1 too, so this demands that a look-up was seen
    // and that the reads gave a real value.
    const bool isRead = sum > 0 && counter->Entries > 0;
    return PrintBar("look-ups for 1,000 reads of a config after a change of flags", counter->Entries, 1) && isRead ? 0
                                                                                                                   : 1;
}
