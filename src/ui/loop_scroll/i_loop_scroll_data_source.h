#pragma once

namespace Lib::Engine
{

class SceneNode;

}

namespace Lib::Engine::UI::LoopScroll
{

class ILoopScrollDataSource
{
public:
    virtual ~ILoopScrollDataSource() = default;

    // The cell comes from a pool, and may still show another item.
    virtual void ProvideData(SceneNode& cell, int index) = 0;
};

// The component at a cell's root that shows one item.
template <class T>
class ILoopScrollItem
{
public:
    virtual void Init(const T& setting) = 0;

protected:
    ~ILoopScrollItem() = default;
};

}
