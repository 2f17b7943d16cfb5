#pragma once

// Textures that command buffers borrow by an id. While borrowed, each is the global texture of its id.

namespace Lib::Engine::TemporaryTextures
{

// In place of the one that the id has.
void Get(int id, int width, int height, int depthBits);
void Release(int id);

// Takes back what is still borrowed, and drops what has not been for 60 frames.
void EndFrame();

}
