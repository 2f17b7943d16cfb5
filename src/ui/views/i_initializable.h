#pragma once

namespace Lib::Engine::UI
{

// How a view gets its data. Each call replaces what the one before has shown.
template <class T>
class IInitializable
{
public:
    virtual void Init(const T& data) = 0;

protected:
    ~IInitializable() = default;
};

class IClearable
{
public:
    virtual void Clear() = 0;

protected:
    ~IClearable() = default;
};

}
