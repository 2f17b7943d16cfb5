#include "engine/ecs/buffer.h"

#include "engine/base/error.h"

#include <algorithm>
#include <new>
#include <string>

namespace Lib::Engine::ECS
{

void Detail::ThrowBufferIndex(int index, int count)
{
    throw IndexError("Index " + std::to_string(index) + " is outside of a buffer with " + std::to_string(count) +
                     " elements.");
}

void* Detail::GrowBuffer(void* block, const void* elements, std::size_t elementSize, int count, int needed,
                         int& capacity)
{
    auto room = std::max({needed, capacity * 2, 2 * count});
    auto* grown = ::operator new(room * elementSize);
    if (count > 0)
        std::memcpy(grown, elements, count * elementSize);
    FreeBuffer(block);
    capacity = room;
    return grown;
}

void Detail::FreeBuffer(void* block) { ::operator delete(block); }

}
