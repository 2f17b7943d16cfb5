/*
 * Fills one icon from either of two sources: a card, shown without grade and effect, or a sprite
 * description, shown with its colour and the effect. Each Init sets all these parts anew, so a
 * view can go from one kind to the other without remains of the first.
 */
#include "app/views/meta_icon_view.h"

#include "config/abilities/card_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"

namespace App::Client::Meta::Views
{

using namespace Mechanic::Battle::Impl::Shared::Configs;

void MetaIconView::Init(const CardConfig& cardConfig)
{
    Icon->SetSprite(cardConfig.Sprite());
    if (Grade)
        Grade->Node().SetActive(false);
    ToggleEffect(false);
}

void MetaIconView::Init(const IConfigSpriteDescription& spriteDescription)
{
    Icon->SetSprite(spriteDescription.Sprite());
    if (Grade)
    {
        // An earlier Init with a card may have switched this node off.
        Grade->Node().SetActive(true);
        Grade->SetColor(spriteDescription.Color());
    }
    ToggleEffect(true);
}

void MetaIconView::ToggleEffect(bool value)
{
    if (Effect)
        Effect->SetActive(value);
}

void MetaIconView::Describe(Lib::Engine::TypeBuilder<MetaIconView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(RectTransform), FIELD(Button), FIELD(Icon, .Required = true), FIELD(Grade), FIELD(Effect)});
}

}
