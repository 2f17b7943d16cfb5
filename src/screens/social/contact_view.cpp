/*
 * Writes a player's class, name, league points and status into the parts of a contact row, with
 * the status's text and color looked up in a described map.
 */
#include "screens/social/contact_view.h"

#include "app/views/player_class_info_view.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/text_label.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

void ContactView::Show(const Mechanic::Meta::Configs::PlayerClassConfig* playerClass, std::string_view name,
                       std::int64_t leaguePoints, PlayerStatus status)
{
    _classInfo->Init(playerClass);
    WriteValue(_nameText, name);
    WriteNumber(_leaguePointsText, leaguePoints);
    if (auto* settings = _statuses.Find(status))
    {
        // Text and color come from the same entry, so they change together or not at all.
        WriteKey(_statusText, settings->LocalizationKey);
        _statusText->SetColor(settings->Color);
    }
}

void PlayerStatusSettings::Describe(TypeBuilder<PlayerStatusSettings>& type)
{
    type.Define({FIELD(LocalizationKey), FIELD(Color)});
}

void ContactView::Describe(TypeBuilder<ContactView>& type)
{
    // Only the map may be missing: Show then finds no entry and leaves the status label alone.
    type.Define<SceneBehaviour>({
        FIELD(_classInfo, .Required = true),
        FIELD(_nameText, .Required = true),
        FIELD(_leaguePointsText, .Required = true),
        FIELD(_statusText, .Required = true),
        FIELD(_statuses),
    });
}

}
