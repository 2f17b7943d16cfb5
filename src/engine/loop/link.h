#pragma once

namespace Lib::Engine
{

// A place in a ring. Objects that derive from it enter and leave a list without allocation, and an object
// that ends leaves by itself. The head of a list is a Link of its own.
class Link
{
public:
    constexpr Link() = default;
    ~Link() { Leave(); }
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;

    bool IsAlone() const { return _next == this; }
    Link* Next() const { return _next; }
    Link* Previous() const { return _previous; }

    // the last place of that list
    void JoinEnd(Link& head)
    {
        Leave();
        _previous = head._previous;
        _next = &head;
        _previous->_next = this;
        head._previous = this;
    }

    void Leave()
    {
        _previous->_next = _next;
        _next->_previous = _previous;
        _previous = _next = this;
    }

    // All members of another list, in their order, follow those of this one.
    void TakeAll(Link& head)
    {
        while (!head.IsAlone())
            head._next->JoinEnd(*this);
    }

private:
    Link* _previous = this;
    Link* _next = this;
};

}
