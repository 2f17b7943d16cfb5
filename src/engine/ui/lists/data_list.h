/*
 * Holds a list adapter's items in a vector and reports each change to the adapter as an index and
 * a count. The vector changes first, because the adapter fills its rows within that call and must
 * find the new items.
 */
#pragma once

#include "engine/ui/lists/list_adapter.h"

#include <vector>

namespace Lib::Engine
{

// The items of a list adapter, as a member of it: every change is told to the adapter.
template <class T>
class DataList
{
public:
    explicit DataList(ListAdapter& adapter) : _adapter(adapter) {}

    int Count() const { return static_cast<int>(_items.size()); }
    const std::vector<T>& Items() const { return _items; }

    // an IndexError outside the list
    const T& operator[](int index) const { return _items[Checked(index, Count())]; }

    void Reset(std::vector<T> items, ResetOptions options = {})
    {
        _items = std::move(items);
        _adapter.ResetItems(Count(), options);
    }

    void Insert(int index, T item)
    {
        // The end is one further than for reading, so with 3 items the indexes 0 to 3 are accepted
        // and 3 appends. The check throws before anything has moved.
        _items.insert(_items.begin() + Checked(index, Count() + 1), std::move(item));
        _adapter.InsertItems(index, 1);
    }

    void Add(T item) { Insert(Count(), std::move(item)); }

    void RemoveAt(int index)
    {
        _items.erase(_items.begin() + Checked(index, Count()));
        _adapter.RemoveItems(index, 1);
    }

private:
    static int Checked(int index, int end)
    {
        if (index < 0 || index >= end)
            throw IndexError("The index is outside the list.");
        return index;
    }

    ListAdapter& _adapter;
    std::vector<T> _items;
};

}
