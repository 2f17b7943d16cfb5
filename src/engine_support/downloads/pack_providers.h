#pragma once

namespace Lib::Engine::Assets::ResourceProviders
{

// Makes all providers that packs may name known by the names of their classes. After each start of the catalogue.
void AddPackProviders();

}
