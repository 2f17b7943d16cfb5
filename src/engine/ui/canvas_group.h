#pragma once

#include "engine/scene/component.h"

namespace Lib::Engine
{

// Fades its node with all below it, and decides whether taps reach them.
class CanvasGroup : public Component
{
public:
    float Alpha = 1; // 0 is invisible
    bool IsInteractable = true;

    static void Describe(TypeBuilder<CanvasGroup>& type);
};

}
