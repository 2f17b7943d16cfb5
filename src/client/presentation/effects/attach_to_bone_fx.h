#pragma once

#include "engine/scene/scene_behaviour.h"

#include <string>

namespace App::Client::Battle::Views
{

// On the template of an effect that a clip asks for: the bone that it follows.
class AttachToBoneFx : public Lib::Engine::SceneBehaviour
{
public:
    const std::string& BoneName() const { return _boneName; }

    static void Describe(Lib::Engine::TypeBuilder<AttachToBoneFx>& type);

private:
    std::string _boneName;
};

}
