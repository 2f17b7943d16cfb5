#pragma once

#include "engine/assets/asset.h"

namespace Lib::Engine::Utils
{

// An asset that says nothing but that it is there.
class DeleteMarkerObject : public Asset
{
public:
    static void Describe(TypeBuilder<DeleteMarkerObject>& type);
};

}
