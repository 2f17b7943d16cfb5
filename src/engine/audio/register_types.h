/*
 * Declares the call that enters the audio types in a table.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterAudioTypes(TypeTable& types);

}
