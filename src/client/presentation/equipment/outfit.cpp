#include "client/presentation/equipment/outfit.h"

#include "client/presentation/equipment/mannequin.h"
#include "config/abilities/weapon_config.h"
#include "config/items/item_color_config.h"
#include "engine/describe/type_builder.h"

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Configs;

namespace App::Client::Battle::Views::Equipment::Attachment
{

namespace
{

// "GreatSword_Menu" is held as the config "GreatSword" says.
int StanceOf(const std::string& model)
{
    auto load = Catalogue::Load<WeaponConfig>("Preloaded/Config/Weapons/" + model.substr(0, model.find('_')));
    load.WaitForCompletion();
    return load.Result() ? static_cast<int>(load.Result()->WeaponAnimation) : 0;
}

template <class TRequest>
TRequest Dyed(const Outfit& outfit)
{
    TRequest request;
    request.Color = outfit.Dye.Get();
    return request;
}

AttachmentRequest RequestFor(const Outfit& outfit, const AAttachment& blueprint)
{
    switch (blueprint.Slot())
    {
    case ItemSlot::Body:
        return Dyed<BodyAttachmentRequest>(outfit);
    case ItemSlot::Legs:
        return Dyed<LegsAttachmentRequest>(outfit);
    case ItemSlot::Head:
        return HeadAttachmentRequest{Dyed<WearableAttachmentRequest<HeadAttachment>>(outfit), outfit.HidesCollar};
    case ItemSlot::Wings:
        return WingsAttachmentRequest{};
    case ItemSlot::Weapon:
        return WeaponAttachmentRequest{{}, 0, false, outfit.Stance >= 0 ? outfit.Stance : StanceOf(blueprint.Name())};
    default:
        throw ArgumentError(blueprint.Name() + " is not worn by itself");
    }
}

}

void Outfit::OnCreated()
{
    for (auto blueprint : Wear)
        PutOn(blueprint);
}

void Outfit::PutOn(Ref<SceneNode> blueprint)
{
    const auto request = RequestFor(*this, *blueprint->FindComponent<AAttachment>());
    Node().FindComponent<Mannequin>()->AttachNow(request, *blueprint);
}

void Outfit::Describe(TypeBuilder<Outfit>& type)
{
    type.Define<SceneBehaviour>({FIELD(Wear, .Required = true), FIELD(Dye), FIELD(HidesCollar), FIELD(Stance)});
    type.Operations({OPERATION(PutOn)});
    type.Needs<Mannequin>();
}

}
