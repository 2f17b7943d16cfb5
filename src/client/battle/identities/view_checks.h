#pragma once

namespace Mechanic::Battle::Impl::Client
{

// Lets the content step name each template of a view that lacks what the client's world needs of it.
void AddViewChecks();

}
