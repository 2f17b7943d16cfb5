#pragma once

#include <vector>

namespace Mechanic::Battle::Impl::Client
{

// The own fighter strikes as soon as the finger lifts, but the server goes on telling of his wind-up for a round trip,
// and then of the blow. This knows which of that has been shown already. Times are seconds.
class PredictedBlows
{
public:
    // how long the server may take to confirm a blow
    static constexpr double LONGEST_WAIT = 1;

    // The server's event and the state without the cast travel in different packets.
    static constexpr double AFTER_CONFIRMATION = 0.2;

    // False when it is the same cast once more: prediction ends a released one again until the server does.
    bool Predict(int animation, double now);

    // True when the server's event is that of a blow that has been shown.
    bool Confirm(int animation, double now);

    // of the cast that leads to this blow
    bool SkipsWindUp(int animation, double now) const { return animation == _released && now < _releasedUntil; }

    void NoteNoCast() { _releasedUntil = 0; }

private:
    struct Awaited
    {
        int Animation;
        double Until;
    };

    std::vector<Awaited> _awaited;
    int _released = 0;
    double _releasedUntil = 0;
};

}
