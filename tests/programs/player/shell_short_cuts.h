#pragma once

#include "tests/programs/player/commands.h"

// Where the client stands, whatever its screens look like; and the device around it.

namespace Walks
{

struct Setting;

Action AwaitRoute(Words& words);
Action AwaitScene(Words& words);
Action AwaitNode(Words& words);

Action InstallWebBuild(Words& words);
Action AwaitDownload(Words& words);
Action AwaitLog(Words& words);

Action SetInternet(Words& words);
Action Pause(Words& words);
Action Resume(Words& words);

Action GivePhoneServices(Words& words);
Action SetIdentity(Words& words);
Action ExpectReminders(Words& words);

// A watched ad is reported to the walk's meta server, as the ad service would.
void InstallPhoneServices(const Setting& setting);

}
