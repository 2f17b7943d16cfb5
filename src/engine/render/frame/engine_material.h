#pragma once

#include "engine/render/material.h"

namespace Lib::Engine
{

// A material of the pipeline's own, whose shader is found when it is first needed, and again when the content is new.
class EngineMaterial
{
public:
    explicit EngineMaterial(const char* shaderName) : _shaderName(shaderName) { _material.SetName(shaderName); }

    Material& Get()
    {
        if (!_material.GetShader())
            _material.SetShader(Shader::Find(_shaderName));
        return _material;
    }

private:
    const char* _shaderName;
    Material _material;
};

}
