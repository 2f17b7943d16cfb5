#include "screens/main/widgets/page_turner.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"
#include "screens/main/widgets/scroll_snap_rect.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void PageTurner::OnUpdate()
{
    if (!_pager)
        _pager = Node().FindComponent<ScrollSnapRect>();
    if (_pager->GetMaxIndex() < 2 || _pager->IsSwitching.Value())
        return Restart();

    _passed += Clock::Delta();
    if (_passed < _switchInterval)
        return;
    Restart();
    _pager->SwitchToNextScreen();
}

void PageTurner::Describe(TypeBuilder<PageTurner>& type)
{
    type.Define<SceneBehaviour>({FIELD(_switchInterval)});
    type.Needs<ScrollSnapRect>();
}

}
