#include "client/presentation/equipment/outfit.h"

#include "client/presentation/equipment/attachment_components.h"
#include "config/abilities/weapon_config.h"
#include "config/items/item_color_config.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/assets/catalogue.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/copying.h"

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Configs;

namespace App::Client::Battle::Views::Equipment::Attachment
{

namespace
{

PropertyBlock BlockOf(const ItemColorConfig& dye)
{
    PropertyBlock block;
    block.SetColor(ShaderPropertyId("_DyeR"), dye.PrimaryColor);
    block.SetColor(ShaderPropertyId("_DyeG"), dye.SecondaryColor);
    block.SetColor(ShaderPropertyId("_DyeB"), dye.TertiaryColor);
    block.SetColor(ShaderPropertyId("_EmissionColor"), dye.EmissiveColor);
    return block;
}

// "GreatSword_Menu" is held as the config "GreatSword" says.
int StanceOf(const std::string& model)
{
    auto load = Catalogue::Load<WeaponConfig>("Preloaded/Config/Weapons/" + model.substr(0, model.find('_')));
    load.WaitForCompletion();
    return load.Result() ? static_cast<int>(load.Result()->WeaponAnimation) : 0;
}

const char* WeaponPoint(bool isLeft) { return isLeft ? "Weapon_Point_L" : "Weapon_Point_R"; }

}

void Outfit::OnCreated()
{
    for (auto blueprint : Wear)
        PutOn(blueprint);
}

void Outfit::PutOn(Ref<SceneNode> blueprint)
{
    auto& worn = Instantiate(*blueprint, &Node());
    worn.SetName(blueprint->Name());
    if (auto weapon = worn.FindComponent<WeaponAttachment>())
        TakeWeapon(*weapon);
    else if (worn.FindComponent<WingsAttachment>())
        Hang(worn, "Bone_Spine_2");
    else
        BindArmour(worn);

    if (auto body = worn.FindComponent<BodyAttachment>(); body && body->Collar && !HidesCollar)
        PutOn(&body->Collar->Node());
}

void Outfit::BindArmour(SceneNode& armour)
{
    // the fighter's own skeleton comes first among his children
    auto rebind = [&](Ref<Transform>& bone) {
        auto* own = bone ? FindBone(Node(), bone->Name()) : nullptr;
        bone = own ? &own->GetTransform() : nullptr;
    };
    std::vector<SkinnedMeshRenderer*> renderers;
    armour.FindComponentsBelow(renderers, true);
    for (auto* renderer : renderers)
    {
        rebind(renderer->RootBone);
        for (auto& bone : renderer->Bones)
            rebind(bone);
        if (Dye)
            renderer->SetBlock(BlockOf(*Dye));
    }
}

void Outfit::TakeWeapon(WeaponAttachment& weapon)
{
    Hang(weapon.Node(), WeaponPoint(weapon.AttachToLeftHand));
    if (weapon.SecondaryHandView)
        Hang(weapon.SecondaryHandView->Node(), WeaponPoint(!weapon.AttachToLeftHand));

    auto* grip = weapon.TwoHandedWeapon ? FindBone(weapon.Node(), "Secondary") : nullptr;
    _secondGrip = grip ? &grip->GetTransform() : nullptr;
    _freeHand = weapon.AttachToLeftHand ? Hand::Right : Hand::Left;
    Node().FindComponent<Animator>()->SetInteger(AnimatorHash("Weapon"),
                                                 Stance >= 0 ? Stance : StanceOf(weapon.Name()));
}

void Outfit::Hang(SceneNode& node, std::string_view bone)
{
    node.SetParent(FindBone(Node(), bone), false);
    node.GetTransform().SetLocalPosition({0, 0, 0});
    node.GetTransform().SetLocalEuler({0, 0, 0});
}

void Outfit::OnAnimatorIk(int)
{
    if (_secondGrip)
        Node().FindComponent<Animator>()->Goal(_freeHand) = {_secondGrip->Position(), _secondGrip->Rotation(), 1, 1};
}

void Outfit::Describe(TypeBuilder<Outfit>& type)
{
    type.Define<SceneBehaviour>({FIELD(Wear, .Required = true), FIELD(Dye), FIELD(HidesCollar), FIELD(Stance)});
    type.Operations({OPERATION(PutOn)});
    type.Needs<Animator>();
}

}
