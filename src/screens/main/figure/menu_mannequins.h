#pragma once

#include "battle/foundation/model/attachments.h"
#include "battle/foundation/model/battle_view_type.h"
#include "client/presentation/equipment/content_loading_state.h"
#include "screens/names.h"

// What all figures of the menus have in common.

namespace Lib::Engine
{
class Camera;
class RawImage;
}

namespace App::Client::Battle::Views::Equipment::Attachment
{
class Mannequin;
}

namespace Mechanic::Inventory::Model
{
struct MetaInventoryItem;
}

namespace App::Client::Meta::Views
{

namespace Attachment = Battle::Views::Equipment::Attachment;
namespace Configs = Mechanic::Battle::Impl::Shared::Configs;

using Attachment::ContentLoadingState;
using Attachment::Mannequin;
using Lib::Engine::Camera;
using Lib::Engine::RawImage;
using Mechanic::Inventory::Model::MetaInventoryItem;
using PlayerType = Mechanic::Battle::Model::BattleViewType::PlayerType;

class IMenuMannequinOwner
{
public:
    virtual ~IMenuMannequinOwner() = default;
    virtual ContentLoadingState MannequinLoadingState() const = 0;
};

// a bare one, as the last child
Mannequin& MakeMenuMannequin(const Configs::MannequinConfig& config, PlayerType gender, SceneNode& parent);

// Asks for the menus' variant of a head, body or legs. Other models are ignored.
void RequestMenuModel(Mannequin& mannequin, PlayerType gender, const Configs::AItemModelConfigBase& model,
                      const Configs::ItemColorConfig* color, Attachment::AnimatorRebindStrategy strategy,
                      const Lib::Engine::Delegate<void(Attachment::AAttachment&)>& whenInPlace);

// The weapon of that class, or empty hands: armor stays as it is when the class changes, and only the weapon tells.
void RequestMenuWeapon(Mannequin& mannequin, PlayerType gender, const Configs::PlayerClassConfig* playerClass);

// Head, body and legs of another player, with the default item where he has none: a figure shows only with all three.
std::vector<MetaInventoryItem> ItemsOrDefaults(const std::vector<std::optional<MetaInventoryItem>>& items);

}
