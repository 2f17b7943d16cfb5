#pragma once

// The chat's window has come or gone.
namespace App::Client::Meta::Views::Chat
{

struct ChatShowMessage
{};

struct ChatHideMessage
{};

}
