#pragma once

// Counts all allocations of a program, and those of each thread. It replaces operator new, so only one source
// file may include it.

#include <atomic>
#include <cstddef>
#include <cstdlib>
#include <new>

inline std::atomic<std::size_t> AllocationCount{0};
inline thread_local std::size_t ThreadAllocationCount = 0;

void* operator new(std::size_t size)
{
    AllocationCount++;
    ThreadAllocationCount++;
    if (void* memory = std::malloc(size ? size : 1))
        return memory;

    throw std::bad_alloc();
}

void* operator new(std::size_t size, std::align_val_t alignment)
{
    AllocationCount++;
    ThreadAllocationCount++;
    auto step = static_cast<std::size_t>(alignment);
    if (void* memory = std::aligned_alloc(step, (size + step - 1) / step * step))
        return memory;

    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
void operator delete(void* memory, std::align_val_t) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t, std::align_val_t) noexcept { std::free(memory); }
