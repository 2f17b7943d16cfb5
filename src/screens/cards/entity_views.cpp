#include "screens/cards/entity_views.h"

#include "app/views/video_views.h"
#include "config/abilities/card_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/skills_config.h"
#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/wearable_item_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/pooling/object_pool.h"
#include "screens/view_parts.h"
#include "ui/layout/size_followers.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void BaseItemView::Setup(const Configs::IConfigSpriteDescription* config)
{
    if (!config)
        return;
    SetIcon(config->Sprite());
    SetBgColor(config->Color());
}

void BaseItemView::SetIcon(Ref<Sprite> icon)
{
    if (_icon)
        _icon->SetSprite(icon);
}

void BaseItemView::SetBgColor(const Color& color)
{
    for (auto& image : _coloredImages)
        if (image)
            image->SetColor(color);
}

const IconPosition& IconPosition::Of(Configs::ItemSlot slot, const std::vector<IconPosition>& positions,
                                     const IconPosition& otherwise)
{
    const auto found = std::ranges::find(positions, slot, &IconPosition::Slot);
    return found != positions.end() ? *found : otherwise;
}

const IconPosition& SizeAndPositionByItemSlot::DefaultIconPosition()
{
    if (!_defaultIconPosition)
        _defaultIconPosition = {.Position = _iconRect->RelativePosition(), .Size = _iconRect->RelativeSize()};
    return *_defaultIconPosition;
}

void SizeAndPositionByItemSlot::Init(Configs::ItemSlot slot)
{
    auto& place = IconPosition::Of(slot, _iconPositions, DefaultIconPosition());
    _iconRect->SetRelativeSize(place.Size);
    _iconRect->SetRelativePosition(place.Position);
}

void ArmorConfigView::Init(const Configs::AWearableItemConfig* const& config)
{
    _baseItemView->Setup(config);
    _slotView->Init(Deref(config).ItemSlot());
}

void MetaEntityView::Init(const Asset* const& config)
{
    if (!TryInit<Configs::AWearableItemConfig>(_itemBlueprint, config) &&
        !TryInit<Configs::ItemColorConfig>(_colorBlueprint, config) &&
        !TryInit<Configs::PlayerClassConfig>(_classBlueprint, config))
        Logging::DebugLogger::LogError(Name(), Format("Config not supported: {0}", config ? config->Name() : ""),
                                       config);
}

template <class T>
bool MetaEntityView::TryInit(const Ref<SceneNode>& blueprint, const Asset* config)
{
    auto* typed = dynamic_cast<const T*>(config);
    if (!typed)
        return false;
    if (const auto view = GetViewObject(blueprint).FindComponent<UI::IInitializable<const T*>>())
        view->Init(typed);
    return true;
}

SceneNode& MetaEntityView::GetViewObject(const Ref<SceneNode>& blueprint)
{
    // when this view goes back to a pool, its child goes to its own
    const bool hasView = _currentView && _currentView->Parent().Get() == &Node();
    if (hasView && blueprint == _lastBlueprint)
        return *_currentView;
    if (hasView)
        Pooling::ObjectPool::ReturnOrDestroy(*_currentView);
    _lastBlueprint = blueprint;
    _currentView = &Pooling::ObjectPool::Take(blueprint, &Node());
    return *_currentView;
}

void SkillInfoBlockView::Init(const Configs::CardConfig* const& skillConfig)
{
    Node().SetActive(skillConfig);
    if (!skillConfig)
        return;
    _icon->SetSprite(skillConfig->Sprite());
    WriteKey(_nameText, skillConfig->NameKey());
    WriteKey(_descriptionText, skillConfig->DescriptionKey());
    auto& own = skillConfig->TutorialVideo;
    _videoButton->VideoClip = own.HasKey() ? own : Mechanic::Meta::CurrentConfig().Skills->DefaultTutorialVideo;
}

void SimpleLeagueView::Init(const Configs::LeagueConfig::StateData& state)
{
    auto& league = Deref(state.CurrentLeague);
    _leagueIcon->SetSprite(_usePanelIcons ? league.LeaguePanelIcon : league.Icon);
    WriteText(_leagueNameText, league.GetName());
    WriteNumber(_leaguePointsText, state.CurrentLeaguePoints);
}

void BaseItemView::Describe(TypeBuilder<BaseItemView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_icon), FIELD(_coloredImages)});
}

void IconPosition::Describe(TypeBuilder<IconPosition>& type)
{
    type.Define({FIELD(Slot), FIELD(Position), FIELD(Size)});
}

void SizeAndPositionByItemSlot::Describe(TypeBuilder<SizeAndPositionByItemSlot>& type)
{
    type.Define<SceneBehaviour>({FIELD(_iconPositions), FIELD(_iconRect, .Required = true)});
}

void ArmorConfigView::Describe(TypeBuilder<ArmorConfigView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_baseItemView, .Required = true), FIELD(_slotView, .Required = true)});
}

void MetaEntityView::Describe(TypeBuilder<MetaEntityView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_itemBlueprint, .Required = true), FIELD(_colorBlueprint, .Required = true),
                                 FIELD(_classBlueprint, .Required = true)});
}

void SkillInfoBlockView::Describe(TypeBuilder<SkillInfoBlockView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_icon, .Required = true), FIELD(_nameText), FIELD(_descriptionText),
                                 FIELD(_videoButton, .Required = true)});
}

void SimpleLeagueView::Describe(TypeBuilder<SimpleLeagueView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_leaguePointsText, .Required = true), FIELD(_usePanelIcons),
                                 FIELD(_leagueIcon, .Required = true), FIELD(_leagueNameText)});
}

}
