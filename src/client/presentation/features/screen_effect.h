#pragma once

#include "engine/render/material.h"
#include "engine/render/render_pass.h"
#include "engine/render/render_pipeline.h"

#include <memory>

namespace App::Client::Battle::Graphics
{

// A feature with one pass, which it is itself.
class AScreenEffect : public Lib::Engine::RendererFeature, protected Lib::Engine::RenderPass
{
protected:
    // of the shader "Hidden/Custom/NAME"
    static std::unique_ptr<Lib::Engine::Material> MaterialOf(std::string_view name);

    // Puts a mesh just beyond the camera's near plane. Its origin comes to `place`, and its units become `size`; both
    // are shares of the view, which reaches from (0, 0) to (1, 1).
    static Lib::Engine::Matrix4 BeforeCamera(const Lib::Engine::Camera& camera, Lib::Engine::Vector2 place,
                                             Lib::Engine::Vector2 size);
};

}
