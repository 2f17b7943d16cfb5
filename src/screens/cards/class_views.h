#pragma once

#include "app/views/player_class_info_view.h"
#include "engine_support/pooling/poolable_object.h"
#include "meta/inventory/meta_inventory.h"
#include "meta/names.h"
#include "screens/names.h"
#include "ui/views/i_initializable.h"

#include <optional>

namespace Lib::Engine
{
class Graphic;
class Slider;
}

namespace Lib::Engine::UI::View
{
class BoolToGraphicColorView;
class BoolToUIGradientColorsView;
}

// Views of a class as the player owns it. Of none they show an empty card.

namespace App::Client::Meta::Views
{

using Mechanic::Inventory::Model::MetaInventoryPlayerClass;

class NewContentCounterView;

// the player's own first
std::vector<MetaInventoryPlayerClass> OwnedAndOtherClasses(const Mechanic::Inventory::Model::MetaInventory& inventory,
                                                           bool areOthersBlocked);

// Shows the class that the player wears, while it is on.
class MetaPlayerClassComponent final : public SceneBehaviour
{
public:
    // in place of the player's own, until it is enabled again
    void SetPlayerClass(const Mechanic::Meta::Configs::PlayerClassConfig* playerClassConfig);
    void FollowPlayer();

    static void Describe(TypeBuilder<MetaPlayerClassComponent>& type);

private:
    void OnEnabled() override { FollowPlayer(); }
    void OnDisabled() override { _disposeOnDisable.UnsubscribeAll(); }

    Ref<PlayerClassInfoView> _view;
    Unsubscriber _disposeOnDisable;
};

class InventoryClassTokenProgressView final : public SceneBehaviour,
                                              public UI::IInitializable<const MetaInventoryPlayerClass*>
{
public:
    void Init(const MetaInventoryPlayerClass* const& playerClass) override;

    static void Describe(TypeBuilder<InventoryClassTokenProgressView>& type);

private:
    Ref<Lib::Engine::Slider> _tokenProgressSlider;
    Ref<TextLabel> _tokenCountText;
    Ref<UI::View::BoolToUIGradientColorsView> _canLevelUpGradientColorsToggle;
    Ref<UI::View::BoolToGraphicColorView> _canLevelUpTokenCountColorToggle;
    std::string _tokenCountFormat = "{0}/{1}";
};

class InventoryClassView : public SceneBehaviour, public UI::IInitializable<const MetaInventoryPlayerClass*>
{
public:
    void Init(const MetaInventoryPlayerClass* const& playerClass) override;

    static void Describe(TypeBuilder<InventoryClassView>& type);

private:
    Ref<Image> _cardImage;
    Ref<Lib::Engine::Graphic> _classColorIndicator;
    Ref<TextLabel> _classNameText;
    std::vector<Ref<SceneNode>> _levelUpAvailableGo;
    Ref<InventoryClassTokenProgressView> _tokenProgressView;
    Ref<TextLabel> _levelText;
    Ref<UI::View::BoolToGraphicColorView> _canLevelUpLevelColorView;
    Lib::Engine::Color _emptyColor;
    Lib::Engine::Color _blockedColor = Lib::Engine::Color::White();
    Ref<SceneNode> _blockedGo; // the padlock
};

struct PlayerClassListItemViewModel
{
    std::optional<MetaInventoryPlayerClass> Class;
    bool IsEquipped = false;
    bool IsSelected = false;
    bool IsNew = false;
    Lib::Engine::Delegate<void()> OnClick;

    bool IsValid() const { return Class.has_value(); }
};

// A card to choose.
class PlayerClassListItemView final : public InventoryClassView,
                                      public UI::IInitializable<PlayerClassListItemViewModel>,
                                      public Lib::Engine::Pooling::ITearDown
{
public:
    static std::string GetTutorialName(std::string_view metaUid) { return "ClassCard_" + std::string(metaUid); }

    using InventoryClassView::Init;
    void Init(const PlayerClassListItemViewModel& model) override;
    void Init(const MetaInventoryPlayerClass* playerClass, bool isEquipped, bool isSelected, bool isNew,
              const Lib::Engine::Delegate<void()>& onClick);

    // in place of the one before
    void SetButtonAction(const Lib::Engine::Delegate<void()>& onClick);
    void TearDown() override { SetButtonAction({}); }

    static void Describe(TypeBuilder<PlayerClassListItemView>& type);

private:
    void OnDestroyed() override { _lastClickAction.Dispose(); }

    Ref<SceneNode> _newGo;
    Ref<SceneNode> _equippedGo;
    Ref<SceneNode> _selectedGo;
    Ref<SceneNode> _emptyCardGo;
    Ref<Button> _button;
    Ref<NewContentCounterView> _contentCounter;

    Lib::Engine::Subscription _lastClickAction;
};

}
