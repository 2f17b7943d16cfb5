#pragma once

namespace App::Client::Battle::Audio
{

// For the content step: each key has its data, and all data has clips. Clips of sounds that have a place become mono,
// since the place decides what each ear gets of them.
void AddAudioChecks();

}
