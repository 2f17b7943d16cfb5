// The table of "do": fakes, short cuts, and looks at what a screen doesn't show. A new one is a function that reads its
// words and answers an action, and a row here. It may use all of the Player, and fails by Fail. Those of one area
// stand together in a file of their own.

#include "tests/programs/player/account_short_cuts.h"
#include "tests/programs/player/battle_short_cuts.h"
#include "tests/programs/player/blows.h"
#include "tests/programs/player/commands.h"
#include "tests/programs/player/connection_short_cuts.h"
#include "tests/programs/player/control_short_cuts.h"
#include "tests/programs/player/frame_short_cuts.h"
#include "tests/programs/player/lesson.h"
#include "tests/programs/player/line_short_cuts.h"
#include "tests/programs/player/menu_short_cuts.h"
#include "tests/programs/player/monkey.h"
#include "tests/programs/player/second_take.h"
#include "tests/programs/player/shell_short_cuts.h"
#include "tests/programs/player/sound_short_cuts.h"
#include "tests/programs/player/squad_short_cuts.h"

namespace Walks
{

static constexpr Command shortCuts[] = {
    {"twice", TapTwice},      // T SECONDS: as who double-clicks, so long from press to press; 0.07 at least
    {"watch", WatchButton},   // T: counts the button's clicks from now on
    {"clicks", ExpectClicks}, // T COUNT
    {"value", ExpectValue},   // T NUMBER: of a slider or scrollbar; 1 or 0 of a toggle
    {"note", NoteNumber},     // NAME T: remembers the number that it reads, as 12 of "#12"
    {"noted", ExpectNoted},   // NAME T: it reads that number too
    {"caption", SetCaption},  // T "TEXT": gives a label another text, as the longest name
    {"cover", Cover},         // T: lays a clear panel over it
    {"spoil", SpoilButton},   // T: the button's clicks throw from now on

    // in a battle; battle_short_cuts.h tells their words
    {"steer", Steer},
    {"fight", Fight},
    {"strike", Strike}, // in blows.h
    {"collect", Collect},
    {"await", Await},
    {"stage", ReadStageDirection},
    {"lesson", OpenLesson}, // in lesson.h
    {"strip", Strip},
    {"keep", Keep},
    {"sheet", WriteKept},
    {"unseen", ExpectUnseen}, // in second_take.h

    {"played", SetBattlesPlayed},      // COUNT: the battles that this device remembers; it forgets ratings
    {"graduated", FinishMetaTutorial}, // this device has seen the tutorial of the menus
    {"skip_guide", SkipGuide},         // the account needs no guide any more, and has seen the films
    {"drop_queue", DropQueue},         // as when no battle server has come in time
    {"rating", ExpectRating},          // STARS: that were reported last

    {"route", AwaitRoute},          // CLASS: until the loading screen is gone and the menus are there
    {"scene", AwaitScene},          // NAME: the same for a scene, as a map
    {"node", AwaitNode},            // NAME: until a node of the scenes is on, also one that no target can name
    {"web", InstallWebBuild},       // before "start": makes $WORK_FOLDER/web; its packs are at $SPARE_PORT
    {"downloaded", AwaitDownload},  // until the content of battles is there
    {"logged", AwaitLog},           // NAME "TEXT": until that program has said so
    {"internet", SetInternet},      // on, off: what the device says of it
    {"pause", Pause},               // the player leaves for another app
    {"resume", Resume},             // and comes back
    {"phone", GivePhoneServices},   // before "start": sign-in, ads and notifications
    {"identity", SetIdentity},      // NAME: who signs in
    {"reminders", ExpectReminders}, // COUNT [MOST]: that are pending on the device

    // account_short_cuts.h tells their words
    {"held", ExpectHeld},
    {"elsewhere", PostElsewhere},
    {"match", StandInForMatch},

    // squad_short_cuts.h tells their words
    {"invite", InviteFriend},
    {"chatter", Chatter},

    // connection_short_cuts.h tells their words
    {"relay", UseRelay},
    {"kill", Kill},
    {"views", ExpectViews},

    // for walks on a bad line; line_short_cuts.h tells their words
    {"try", Try},
    {"same", ExpectSameScreen},
    {"home", GoHome},

    {"frames", TimeFrames},         // from now on
    {"rate", TellFrameRate},        // since then, with its bars
    {"slow", LengthenFrames},       // TIMES: as on a weak phone; 12 times as long, five frames take a second
    {"stopwatch", SwitchStopwatch}, // on, and off again
    {"way", TellWayToIsland},       // what it shows, with the bar of the way from the menus to the island
    {"monkey", LetMonkeyPlay},      // in monkey.h

    // sound_short_cuts.h tells their words
    {"listen", Listen},
    {"heard", ExpectHeard},
};

Action ReadShortCut(Words& words) { return ReadOneOf(shortCuts, words); }

}
