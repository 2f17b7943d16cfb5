/*
 * An empty marker added to the status-applied events of dodge and invisibility.
 */
#pragma once

namespace Mechanic::Battle::Events::Payload
{

struct StatusAppliedDodged
{};

}
