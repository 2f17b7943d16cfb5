#pragma once

#include "engine/base/color.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{

class Material;

}

namespace App::Client::Battle::Views::Equipment::Attachment
{

// Lets a weapon of a high grade shine in that grade's colour.
class WeaponShinyMaterialProxy final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::Ref<Lib::Engine::Material> Material;

    // Before the weapon is attached: what goes into the other hand is still below it then.
    void ApplyMaterial(const Lib::Engine::Color& color);

    static void Describe(Lib::Engine::TypeBuilder<WeaponShinyMaterialProxy>& type);
};

}
