#include "screens/store/shop/purchase_sound.h"

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "engine/describe/type_builder.h"
#include "meta/states/store_state.h"
#include "meta/store/store_messages.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views::MetaStore
{

void PurchaseSound::OnEnabled()
{
    // the state changes with each product that was bought
    SubscribeWith(StateOf<States::PlayerStoreState>(), [this](auto&) { Play(); }, _unsubscriber);
    HearMessage<Mechanic::Store::Impl::Client::OfferPurchasedMessage>([this](auto&) { Play(); }, _unsubscriber);
}

void PurchaseSound::Play() { _audioKey->GetAudioData().Play(); }

void PurchaseSound::Describe(TypeBuilder<PurchaseSound>& type)
{
    type.Define<SceneBehaviour>({FIELD(_audioKey, .IsMain = true, .Required = true)});
}

}
