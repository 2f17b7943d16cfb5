/*
 * Puts the icon and the localized name of a class into whichever of the two parts the view has,
 * and empties them when there is no class.
 */
#include "app/views/player_class_info_view.h"

#include "config/classes/player_class_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"

namespace App::Client::Meta::Views
{

void PlayerClassInfoView::Init(const Mechanic::Battle::Impl::Shared::Configs::PlayerClassConfig* const& config)
{
    if (_squareIconImage)
    {
        _squareIconImage->SetSprite(config ? config->SquareIcon : nullptr);
        _squareIconImage->SetEnabled(config); // without a sprite it would be a white box
    }
    // The braces mark the name as a key to look up: "some.key" becomes "{{some.key}}". The empty
    // text removes the name of an earlier class.
    if (_nameText)
        Lib::Localization::SetLocalizedText(*_nameText, config ? "{{" + config->NameKey() + "}}" : "");
}

void PlayerClassInfoView::Describe(Lib::Engine::TypeBuilder<PlayerClassInfoView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_squareIconImage), FIELD(_nameText)});
}

}
