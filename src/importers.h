#pragma once

// All kinds of source files, for programs that read the content as people write it. The game does not: it links no
// importer, and none of their libraries.
void RegisterAllImporters();
