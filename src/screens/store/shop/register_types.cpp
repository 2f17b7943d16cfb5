#include "screens/store/shop/register_types.h"

#include "engine/describe/type_table.h"
#include "screens/store/shop/product_buy_button.h"

namespace App::Client::Meta::Views
{

void RegisterShopTypes(Lib::Engine::TypeTable& types)
{
    using namespace MetaStore;
    types.Add<ProductBuyButton>();
}

}
