#pragma once

namespace App::Client
{

// The meta server has not taken a newcomer's choice, and it is not sent again: he may confirm another.
struct RegistrationRefusedMessage
{
    bool IsUnclear = false; // it may have taken it, and gave no answer that tells
};

}
