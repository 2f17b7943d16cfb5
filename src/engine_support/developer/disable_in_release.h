#pragma once

#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine
{

// Switches its node off as soon as it is created. Objects that only help while debugging carry it.
class DisableInRelease : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<DisableInRelease>& type);

private:
    void OnCreated() override { Node().SetActive(false); }
};

}
