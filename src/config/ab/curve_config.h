#pragma once

#include "config/ab/ab.h"
#include "engine/base/curve.h"

namespace Lib::Engine
{

// A curve that several configs share. A new one is a wave up and down.
class CurveConfig : public Asset
{
public:
    const Engine::Curve& Curve() const { return _curve; }

    static void Describe(TypeBuilder<CurveConfig>& type);

private:
    Engine::Curve _curve{{{0, 0}, {0.25f, 1}, {0.75f, -1}, {1, 0}}};
};

using ABCurveConfig = Mechanic::AB<CurveConfig>;

}
