#pragma once

namespace Mechanic::Battle::Preview
{

class Client;

// Runs the frame loop for so many ticks. Prints what the client holds whenever that changes, and at the end.
void PrintTicks(Client& client, int ticks);

// Shows one match after the other in the terminal, from above and through the eyes of one player, until somebody ends
// the program. Where nobody looks it prints the first ticks only. Returns the exit code.
int ShowMatches();

}
