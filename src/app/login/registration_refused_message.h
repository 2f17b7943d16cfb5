#pragma once

namespace App::Client
{

// The meta server has not taken a newcomer's choice, and it is not sent again: he may confirm another.
struct RegistrationRefusedMessage
{};

}
