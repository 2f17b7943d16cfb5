/*
 * Binds a view to the battle's scope when it starts and unbinds it when it is destroyed.
 */
#include "client/presentation/graphics/battle_view.h"

#include "client/battle/facade/battle_facade.h"
#include "engine/describe/type_builder.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

BattleFacade* BattleView::Facade() { return BattleFacade::Find(); }

void BattleView::OnStarted()
{
    if (auto* facade = Facade())
        facade->BattleScope().BindView(*this);
}

void BattleView::OnDestroyed()
{
    // Looked up again instead of kept from the start, as the battle may be gone by now.
    if (auto* facade = Facade())
        facade->BattleScope().UnbindView(*this);
}

void BattleView::Describe(TypeBuilder<BattleView>& type) { type.Define<SceneBehaviour>({}); }

}
