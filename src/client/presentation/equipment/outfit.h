#pragma once

#include "config/forward.h"
#include "engine/animation/animator.h"
#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Views::Equipment::Attachment
{

class WeaponAttachment;

// Dresses a fighter who only stands for a picture or acts in a film: at once, and for good. Bones are bound by name.
//
//   { "use": "Wear/Fighter", "components": [{ "$type": "Outfit", "Wear": ["Wear/Armor/IronHelmet_Male"] }] }
class Outfit : public Lib::Engine::SceneBehaviour, public Lib::Engine::IAnimatorIkListener
{
public:
    // blueprints of armour, wings and a weapon
    std::vector<Lib::Engine::Ref<Lib::Engine::SceneNode>> Wear;

    // for what is put on from now on; none leaves the material's colours
    Lib::Engine::Ref<Mechanic::Battle::Impl::Shared::Configs::ItemColorConfig> Dye;
    bool HidesCollar = false;

    // The animator's "Weapon"; below 0 it is read from the weapon's config. What the content step draws must state it:
    // configs name icons that may not be drawn yet.
    int Stance = -1;

    // A weapon also sets the animator's "Weapon", as the config of the same name says.
    void PutOn(Lib::Engine::Ref<Lib::Engine::SceneNode> blueprint);

    static void Describe(Lib::Engine::TypeBuilder<Outfit>& type);

private:
    void OnCreated() override;
    void OnAnimatorIk(int layer) override;

    void BindArmour(Lib::Engine::SceneNode& armour);
    void TakeWeapon(WeaponAttachment& weapon);
    void Hang(Lib::Engine::SceneNode& node, std::string_view bone);

    Lib::Engine::Ref<Lib::Engine::Transform> _secondGrip;
    Lib::Engine::Hand _freeHand = Lib::Engine::Hand::Left;
};

}
