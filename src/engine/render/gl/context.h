#pragma once

#include "engine/render/graphics.h"
#include "engine/render/render_state.h"
#include "engine/render/texture.h"

#include <optional>

// The graphics device as the rest of the renderer sees it. Only this folder knows its interface.

namespace Lib::Engine::Gl
{

// Takes the context that is current. Throws a DeviceError when it lacks a function.
void Open(void* (*findFunction)(const char* name));

// False again from the process's exit on: objects that end then leave their part to the driver.
bool IsOpen();

const GraphicsInfo& Info();
bool IsSoftware();

// A mirrored draw has its front faces the other way round.
void SetState(const RenderState& state, bool isMirrored);

void SetViewport(const PixelArea& area);
void SetScissor(const std::optional<PixelArea>& area);

// of the bound target, inside the scissor
void Clear(bool depthAndStencil, bool colors, const Color& background);

// The device begins with what it was given, or has done all of it.
void Flush();
void Finish();

}
