#pragma once

namespace Rehearsal
{
class Stage;
}

namespace Walks
{

// That of the last "do stage open". Without one the walk fails.
Rehearsal::Stage& OpenStage();

}
