/*
 * Lists the values of Key for its description, so that each key is known there by the name it has
 * in the enum. A key added to the enum needs an entry here too.
 */
#include "engine/input/key.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void Describe(EnumBuilder<Key>& values)
{
    // The order is not that of the enum: Escape stands before Backspace here but after BackQuote
    // there. Counted from 0, Escape has place 51 in this list and the number 55 in the enum, so a
    // place in the list must not be taken for a key's number.
    values.Define({
        VALUE(None),      VALUE(A),          VALUE(B),           VALUE(C),
        VALUE(D),         VALUE(E),          VALUE(F),           VALUE(G),
        VALUE(H),         VALUE(I),          VALUE(J),           VALUE(K),
        VALUE(L),         VALUE(M),          VALUE(N),           VALUE(O),
        VALUE(P),         VALUE(Q),          VALUE(R),           VALUE(S),
        VALUE(T),         VALUE(U),          VALUE(V),           VALUE(W),
        VALUE(X),         VALUE(Y),          VALUE(Z),           VALUE(Digit1),
        VALUE(Digit2),    VALUE(Digit3),     VALUE(Digit4),      VALUE(Digit5),
        VALUE(Digit6),    VALUE(Digit7),     VALUE(Digit8),      VALUE(Digit9),
        VALUE(Digit0),    VALUE(F1),         VALUE(F2),          VALUE(F3),
        VALUE(F4),        VALUE(F5),         VALUE(F6),          VALUE(F7),
        VALUE(F8),        VALUE(F9),         VALUE(F10),         VALUE(F11),
        VALUE(F12),       VALUE(Space),      VALUE(Enter),       VALUE(Escape),
        VALUE(Backspace), VALUE(Delete),     VALUE(Tab),         VALUE(BackQuote),
        VALUE(Left),      VALUE(Right),      VALUE(Up),          VALUE(Down),
        VALUE(Home),      VALUE(End),        VALUE(PageUp),      VALUE(PageDown),
        VALUE(LeftShift), VALUE(RightShift), VALUE(LeftControl), VALUE(RightControl),
        VALUE(LeftAlt),   VALUE(RightAlt),
    });
}

}
