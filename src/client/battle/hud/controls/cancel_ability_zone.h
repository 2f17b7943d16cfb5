#pragma once

#include "client/battle/hud/hud_names.h"

namespace App::Client::Battle::Views
{

// Where a finger lets go of an aim without casting. Its measures are pixels of the screen, as a finger's place is.
class CancelAbilityZone final : public SceneBehaviour
{
public:
    Vector2 Position() const;
    float Radius() const;

    void Show(bool show);

    static void Describe(TypeBuilder<CancelAbilityZone>& type);

private:
    void OnCreated() override { Show(false); }

    Ref<SceneNode> _image; // a child
};

}
