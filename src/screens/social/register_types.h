#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Meta::Views
{

// Friends, squads and the chat.
void RegisterSocialTypes(Lib::Engine::TypeTable& types);

}
