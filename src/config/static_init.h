#pragma once

namespace Mechanic
{

// The start-up hook of settings and configs, before the first scene: forgets what was made from configs and flags of
// an earlier start.
void StaticInitConfigs();

}
