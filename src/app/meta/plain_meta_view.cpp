/*
 * Publishes the registration of a new player from nothing but a start class; the remaining values
 * are fixed here.
 */
#include "app/meta/plain_meta_view.h"

#include "config/app_settings/player_settings.h"
#include "meta/a_meta_service.h"
#include "meta/states/player_profile_state.h"

namespace App::Client::Meta
{

using namespace Lib::Engine;
using Mechanic::Meta::Publish;

void PlainMetaView::Register(const std::string& startClass)
{
    // The player type is the one an empty profile has.
    Publish(Settings::RegisterPlayerData{startClass, "Newcomer", true,
                                         Mechanic::Profile::Model::CharacterProfile::Empty().PlayerType});
}

void PlainMetaView::Describe(TypeBuilder<PlainMetaView>& type)
{
    type.Define<SceneBehaviour>({});
    // Listed as an operation so that it can be called through the type's description.
    type.Operations({OPERATION(Register)});
}

}
