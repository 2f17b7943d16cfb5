#pragma once

#include <string>

// For programs that read the content as people write it. The game does not: it links no importer, and none of their
// libraries.

void RegisterAllImporters();

// as StartGameContent of `start_up.h`
void StartGameContent(const std::string& sourceFolder);
