#pragma once

#include "engine/base/numbers.h"

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <cstdlib>
#include <memory>
#include <new>
#include <type_traits>

namespace Lib::Algorithms
{

template <class T>
concept IIndexed = std::is_trivially_copyable_v<T> && requires(const T& item) {
    { item.GetIndex() } -> std::convertible_to<std::int32_t>;
};

// Memory that reads as zeros. The system hands out its pages at their first use, so a large list that is used little
// costs little.
template <class T>
class ZeroedArray
{
public:
    explicit ZeroedArray(std::int32_t count)
        : _items(static_cast<T*>(std::calloc(static_cast<std::size_t>(std::max(count, 1)), sizeof(T))))
    {
        if (!_items)
            throw std::bad_alloc();
    }

    T& operator[](std::int32_t index) { return _items.get()[index]; }
    const T& operator[](std::int32_t index) const { return _items.get()[index]; }

private:
    struct Free
    {
        void operator()(T* items) const { std::free(items); }
    };

    std::unique_ptr<T, Free> _items;
};

// The open list of a path search over nodes with indexes from 0 to maxIndex - 1. It gives them out by cost, in steps
// of 0.1, the latest pushed of one step first, and each node once: a node is pushed again when a cheaper way to it is
// found, and its older entries are skipped.
//
// Nothing is allocated after construction. Pushes and pops take constant time while costs rise, and Clear costs what
// was used. Any thread may own one.
template <IIndexed T>
class BucketPriorityQueue
{
public:
    static constexpr float BUCKET_FACTOR = 10;

    // maxInserts is the number of pushes between two calls of Clear.
    BucketPriorityQueue(std::int32_t maxIndex, std::int32_t maxInserts, std::int32_t maxCost)
        : _maxIndex(maxIndex),
          _maxInserts(maxInserts),
          _bucketCount(Engine::TruncTo<std::int32_t>(static_cast<float>(maxCost) * BUCKET_FACTOR)),
          _entries(maxInserts),
          _bucketTops(_bucketCount),
          _isPopped(maxIndex),
          _popped(maxInserts)
    {}

    // The cost from which steps are counted, for later pushes.
    void SetMinCost(float minCost) { _minCost = minCost; }

    // False, and no change, when the queue is full or node or cost lie outside its limits.
    bool Push(const T& node, float cost)
    {
        // written so that a cost that is no number fails too
        float place = (cost - _minCost) * BUCKET_FACTOR;
        if (!(place > -1 && place < static_cast<float>(_bucketCount)))
            return false;
        std::int32_t index = node.GetIndex();
        if (index < 0 || index >= _maxIndex || _entryCount >= _maxInserts)
            return false;

        auto bucket = Engine::TruncTo<std::int32_t>(place);
        _entries[_entryCount++] = {node, _bucketTops[bucket]};
        _bucketTops[bucket] = _entryCount;
        _firstBucket = std::min(_firstBucket, bucket);
        _endBucket = std::max(_endBucket, bucket + 1);
        return true;
    }

    // Takes out the next node. False, and a node of zeros, when none is left.
    bool FindMin(T& min)
    {
        for (; _firstBucket < _endBucket; _firstBucket++)
            while (std::int32_t top = _bucketTops[_firstBucket])
            {
                const Entry& entry = _entries[top - 1];
                _bucketTops[_firstBucket] = entry.Below;
                std::int32_t index = entry.Node.GetIndex();
                if (_isPopped[index])
                    continue;
                _isPopped[index] = true;
                _popped[_poppedCount++] = index;
                min = entry.Node;
                return true;
            }
        min = T{};
        return false;
    }

    bool IsPopped(std::int32_t index) const { return index >= 0 && index < _maxIndex && _isPopped[index]; }

    void Clear()
    {
        for (std::int32_t bucket = _firstBucket; bucket < _endBucket; bucket++)
            _bucketTops[bucket] = 0;
        for (std::int32_t i = 0; i < _poppedCount; i++)
            _isPopped[_popped[i]] = false;
        _entryCount = _poppedCount = _firstBucket = _endBucket = 0;
    }

private:
    struct Entry
    {
        T Node;
        // the entry under it in its bucket, as _bucketTops counts them
        std::int32_t Below;
    };

    std::int32_t _maxIndex;
    std::int32_t _maxInserts;
    std::int32_t _bucketCount;
    float _minCost = 0;

    // what was pushed, in order
    ZeroedArray<Entry> _entries;
    std::int32_t _entryCount = 0;

    // The number of the top entry of each bucket, counted from 1; 0 is an empty bucket. All that is in use lies
    // between the two ends.
    ZeroedArray<std::int32_t> _bucketTops;
    std::int32_t _firstBucket = 0;
    std::int32_t _endBucket = 0;

    ZeroedArray<bool> _isPopped;
    ZeroedArray<std::int32_t> _popped;
    std::int32_t _poppedCount = 0;
};

}
