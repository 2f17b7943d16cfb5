/*
 * Defines routes of the sample game and the views that are filled from them. The routes here carry
 * no data, except ShopRoute, which holds another route as its child. A view receives its route
 * through Init and passes values on to its binders: HomeView numbers of its own, ShelfView a list
 * of goods, each of which GoodsView can display. RegisterScreenTypes makes routes, views and goods
 * known to the type table.
 */
#include "tests/support/sample_game/sample_screens.h"
#include "engine/describe/type_builder.h"

#include "engine/base/date_time.h"
#include "engine/render/sprite.h"
#include "ui/lists/dynamic_list_view.h"
#include "ui/routing/register_route.h"

namespace Sample
{

using namespace UI;
using namespace UI::Routing;

struct WindowsRoute final : IUIRoute
{
    static void Describe(TypeBuilder<WindowsRoute>& type) { type.Define<IUIRoute>({}); }
};

struct CratesRoute final : IUIRoute
{
    static void Describe(TypeBuilder<CratesRoute>& type) { type.Define<IUIRoute>({}); }
};

struct CrystalsRoute final : IUIRoute
{
    static void Describe(TypeBuilder<CrystalsRoute>& type) { type.Define<IUIRoute>({}); }
};

struct ShopRoute final : IUIRouteParent
{
    // The route shown inside the shop, such as CratesRoute or CrystalsRoute. Left unset, the shop
    // has no child to give.
    RoutePtr Shelf;

    RoutePtr ChildRoute() const override { return Shelf; }

    static void Describe(TypeBuilder<ShopRoute>& type) { type.Define<IUIRouteParent>({FIELD(Shelf)}); }
};

// Counts its visits, and shows the number through all kinds of binders.
class HomeView final : public SceneBehaviour, public IUIRouteView<HomeRoute>
{
public:
    void Init(const std::shared_ptr<HomeRoute>&) override
    {
        // Counted before it is shown: the first visit gives 1 and a progress of 0.33, the third
        // gives 3 and 1.0. From the fourth on the progress exceeds 1.
        _visits.Init(++_count);
        _progress.Init(static_cast<float>(_count) / 3);
        // Reckoned anew at each visit, so the time left starts again from four and a half hours.
        _nextCrate.Init(DateTime::UtcNow() + TimeSpan::FromHours(4.5));
    }

    static void Describe(TypeBuilder<HomeView>& type)
    {
        type.Define<SceneBehaviour>({FIELD(_visits), FIELD(_progress), FIELD(_nextCrate)});
    }

private:
    IntInitializableRef _visits;
    FloatInitializableRef _progress;
    InitializableRef<DateTime> _nextCrate;
    // Belongs to this view, so a newly made one counts from 1 again.
    int _count = 0;
};

// A plain value, described so that ShelfView's described list can hold it.
struct Goods
{
    std::string Name;
    Ref<Sprite> Icon;
    int Price = 0;

    static void Describe(TypeBuilder<Goods>& type) { type.Define({FIELD(Name), FIELD(Icon), FIELD(Price)}); }
};

// Shows one Goods. Init sets all three binders, so a view used again for other goods keeps nothing
// of the earlier ones.
class GoodsView final : public SceneBehaviour, public IInitializable<Goods>
{
public:
    void Init(const Goods& goods) override
    {
        _name.Init(goods.Name);
        _icon.Init(goods.Icon);
        _price.Init(goods.Price);
    }

    static void Describe(TypeBuilder<GoodsView>& type)
    {
        type.Define<SceneBehaviour>({FIELD(_name), FIELD(_icon), FIELD(_price)});
    }

private:
    StringInitializableRef _name;
    SpriteInitializableRef _icon;
    IntInitializableRef _price;
};

// Serves two routes with one view, through an Init for each. Both fill the list with the same
// goods, so going from one route to the other changes no entries.
class ShelfView final : public SceneBehaviour, public IUIRouteView<CratesRoute>, public IUIRouteView<CrystalsRoute>
{
public:
    void Init(const std::shared_ptr<CratesRoute>&) override { _list->Init(_goods); }
    void Init(const std::shared_ptr<CrystalsRoute>&) override { _list->Init(_goods); }

    static void Describe(TypeBuilder<ShelfView>& type) { type.Define<SceneBehaviour>({FIELD(_list), FIELD(_goods)}); }

private:
    Ref<View::DynamicListView> _list;
    // Filled through Describe; no code here adds to it.
    std::vector<Goods> _goods;
};

void RegisterScreenTypes(TypeTable& types)
{
    RegisterRoute<HomeRoute>(types);
    RegisterRoute<WindowsRoute>(types);
    RegisterRoute<CratesRoute>(types);
    RegisterRoute<CrystalsRoute>(types);
    RegisterRoute<ShopRoute>(types);

    // HomeView has a field of this type. The other binders used above are not added here.
    types.Add<InitializableRef<DateTime>>();
    types.Add<HomeView>();
    types.Add<Goods>();
    types.Add<GoodsView>();
    types.Add<ShelfView>();
}

}
