#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Lib::Engine::UI::Navigation
{

// Higher ones hear of the back key first.
enum class UILayerEnum : std::int32_t
{
    Scene = 0,
    Screen = 10,
    Modal = 20,
    Tutorial = 30
};
void Describe(EnumBuilder<UILayerEnum>& values);

// One press of the back key.
struct GoBackEventData
{
    bool Propogate = true;

    void StopPropogation() { Propogate = false; }
};

class IGoBackEventTarget
{
public:
    virtual void GoBack(GoBackEventData& eventData) = 0;

protected:
    ~IGoBackEventTarget() = default;
};

}
