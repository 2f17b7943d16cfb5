#include "config/items/item_diff.h"

#include "engine/describe/type_builder.h"

namespace App::Settings::Resource
{

void ItemDiff::Describe(Lib::Engine::TypeBuilder<ItemDiff>& type)
{
    type.Define({
        FIELD(Value, .Key = 0),
        FIELD(StatId, .Key = 1),
        FIELD(Operation, .Key = 2),
    });
}

}
