#pragma once

#include "config/items/item_slot.h"
#include "config/meta/league_config.h"
#include "engine/base/color.h"
#include "engine/base/vectors.h"
#include "meta/names.h"
#include "screens/names.h"
#include "ui/views/i_initializable.h"

#include <optional>

namespace Lib::Engine::UI
{
class RelativeSizeAndPosition;
}

namespace Mechanic::Battle::Impl::Shared::Configs
{
class IConfigSpriteDescription;
}

namespace App::Client::Shared::Views
{
class VideoPlayerButton;
}

// Views of one config each.

namespace App::Client::Meta::Views
{

namespace Configs = Mechanic::Meta::Configs;

// An icon on the colour of its grade.
class BaseItemView final : public SceneBehaviour
{
public:
    // none changes nothing
    void Setup(const Configs::IConfigSpriteDescription* config);

    void SetIcon(Ref<Lib::Engine::Sprite> icon);
    void SetBgColor(const Lib::Engine::Color& color);

    static void Describe(TypeBuilder<BaseItemView>& type);

private:
    Ref<Image> _icon;
    std::vector<Ref<Image>> _coloredImages;
};

// Where the icon of a slot's items stands.
struct IconPosition
{
    Configs::ItemSlot Slot = Configs::ItemSlot::None;
    Lib::Engine::Vector2 Position{0, 0};
    Lib::Engine::Vector2 Size{0, 0};

    // the first one of that slot, or else the other
    static const IconPosition& Of(Configs::ItemSlot slot, const std::vector<IconPosition>& positions,
                                  const IconPosition& otherwise);

    static void Describe(TypeBuilder<IconPosition>& type);
};

// Places an icon by its slot, in parts of its parent.
class SizeAndPositionByItemSlot final : public SceneBehaviour
{
public:
    void Init(Configs::ItemSlot slot);

    // as it stood when first asked for
    const IconPosition& DefaultIconPosition();

    static void Describe(TypeBuilder<SizeAndPositionByItemSlot>& type);

private:
    std::vector<IconPosition> _iconPositions;
    Ref<UI::RelativeSizeAndPosition> _iconRect;
    std::optional<IconPosition> _defaultIconPosition;
};

class ArmorConfigView final : public SceneBehaviour, public UI::IInitializable<const Configs::AWearableItemConfig*>
{
public:
    void Init(const Configs::AWearableItemConfig* const& config) override;

    static void Describe(TypeBuilder<ArmorConfigView>& type);

private:
    Ref<BaseItemView> _baseItemView;
    Ref<SizeAndPositionByItemSlot> _slotView;
};

// Shows an item, a colour or a class by a pooled child, whose root takes a pointer to that kind of config.
class MetaEntityView final : public SceneBehaviour, public UI::IInitializable<const Lib::Engine::Asset*>
{
public:
    void Init(const Lib::Engine::Asset* const& config) override;

    static void Describe(TypeBuilder<MetaEntityView>& type);

private:
    template <class T>
    bool TryInit(const Ref<SceneNode>& blueprint, const Lib::Engine::Asset* config);
    SceneNode& GetViewObject(const Ref<SceneNode>& blueprint);

    Ref<SceneNode> _itemBlueprint;
    Ref<SceneNode> _colorBlueprint;
    Ref<SceneNode> _classBlueprint;

    Ref<SceneNode> _lastBlueprint;
    Ref<SceneNode> _currentView;
};

// A skill with its film. Without one it is off.
class SkillInfoBlockView final : public SceneBehaviour, public UI::IInitializable<const Configs::CardConfig*>
{
public:
    void Init(const Configs::CardConfig* const& skillConfig) override;

    static void Describe(TypeBuilder<SkillInfoBlockView>& type);

private:
    Ref<Image> _icon;
    Ref<TextLabel> _nameText;
    Ref<TextLabel> _descriptionText;
    Ref<Shared::Views::VideoPlayerButton> _videoButton;
};

// A league's icon and name, and the points.
class SimpleLeagueView final : public SceneBehaviour, public UI::IInitializable<Configs::LeagueConfig::StateData>
{
public:
    void Init(const Configs::LeagueConfig::StateData& state) override;

    static void Describe(TypeBuilder<SimpleLeagueView>& type);

private:
    Ref<TextLabel> _leaguePointsText;
    bool _usePanelIcons = false;
    Ref<Image> _leagueIcon;
    Ref<TextLabel> _leagueNameText;
};

}
