#pragma once

namespace Lib::Engine
{

class ContentInspection;

// Reports renderers of particles that would draw nothing.
void CheckParticles(ContentInspection& content);

}
