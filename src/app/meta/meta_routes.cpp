#include "app/meta/meta_routes.h"

#include "engine/base/error.h"

namespace App::Client::Meta::Routes
{

MetaBattlePassRoute::MetaBattlePassRoute(std::shared_ptr<AChild> child)
    : _childRoute(child ? std::move(child) : std::make_shared<Rewards>())
{}

std::optional<std::string> MetaBattlePassRoute::Reason() const
{
    return _childRoute ? _childRoute->Reason() : std::nullopt;
}

void MetaBattlePassRoute::SetReason(std::optional<std::string> reason)
{
    if (_childRoute)
        _childRoute->SetReason(std::move(reason));
}

static std::int32_t TabOf(Configs::ItemSlot slot)
{
    switch (slot)
    {
    case Configs::ItemSlot::Head:
        return 0;
    case Configs::ItemSlot::Body:
        return 1;
    case Configs::ItemSlot::Legs:
        return 2;
    default:
        throw Lib::Engine::OutOfRangeError("The inventory has no tab for this slot.", "value");
    }
}

void MetaInventoryRoute::SetSelectorItemSlot(Configs::ItemSlot value) { SelectorIndex = TabOf(value); }

}
