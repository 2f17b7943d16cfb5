#pragma once

namespace Sample
{

// In place of StartGameContent: the built content, and beside it the files of tests/content/ with the classes that
// only they name. None of those is shipped.
void StartContentWithSamples();

}
