#pragma once

#include "engine/assets/asset.h"

#include <string>

namespace Lib::Engine
{

class VideoClip : public Asset
{
public:
    std::string File; // beside the content

    static void Describe(TypeBuilder<VideoClip>& type);
};

}
