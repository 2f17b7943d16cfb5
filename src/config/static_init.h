#pragma once

namespace Mechanic
{

// The start-up hook of settings and configs, which a program calls before its first scene: takes over the preferences
// that hold for the whole run, and forgets what was made from configs and flags of an earlier start.
void StaticInitConfigs();

}
