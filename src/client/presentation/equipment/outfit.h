#pragma once

#include "config/forward.h"
#include "engine/scene/scene_behaviour.h"

#include <vector>

namespace App::Client::Battle::Views::Equipment::Attachment
{

// Has the mannequin of a fighter who only stands for a picture or acts in a film put on these templates, at once.
//
//   { "use": "Wear/Fighter", "Outfit": { "Wear": ["Wear/Armor/IronHelmet_Male"] } }
class Outfit : public Lib::Engine::SceneBehaviour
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

    void PutOn(Lib::Engine::Ref<Lib::Engine::SceneNode> blueprint);

    static void Describe(Lib::Engine::TypeBuilder<Outfit>& type);

private:
    void OnCreated() override;
};

}
