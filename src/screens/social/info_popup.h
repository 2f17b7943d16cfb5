#pragma once

#include "screens/names.h"

#include <string>

namespace Lib::Engine
{
class Sprite;
}

namespace App::Client::Meta::Views
{

// A short text that goes by itself. It takes the place of another one.
void ShowInfoPopup(std::string title, std::string text, const Ref<Lib::Engine::Sprite>& icon);

bool IsInfoPopupUp();

}
