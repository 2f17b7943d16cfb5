#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <initializer_list>
#include <span>
#include <type_traits>

namespace Lib::Engine::ECS
{

namespace Detail
{

[[noreturn]] void ThrowBufferIndex(int index, int count);

// Moves count elements into a new block of at least `needed`, and frees the old block if there was one.
void* GrowBuffer(void* block, const void* elements, std::size_t elementSize, int count, int needed, int& capacity);
void FreeBuffer(void* block);

template <class T>
constexpr int InnerCapacity()
{
    if constexpr (requires { T::InnerCapacity; })
        return T::InnerCapacity;
    else
        return 8;
}

}

// An ordered list of plain records that an entity carries.
//
// The first elements lie inside the component itself, as many as the record's `static constexpr int
// InnerCapacity` says; more of them cost an allocation. Elements move when the buffer grows. All-zero
// bytes are an empty buffer.
template <class T>
class Buffer
{
public:
    Buffer() = default;
    Buffer(std::initializer_list<T> elements) { Assign({elements.begin(), elements.size()}); }
    Buffer(const Buffer& other) { Assign(other); }
    Buffer(Buffer&& other) noexcept { Take(other); }
    ~Buffer() { Detail::FreeBuffer(_block); }

    Buffer& operator=(const Buffer& other)
    {
        if (this != &other)
            Assign(other);
        return *this;
    }

    Buffer& operator=(Buffer&& other) noexcept
    {
        if (this != &other)
        {
            Detail::FreeBuffer(_block);
            Take(other);
        }
        return *this;
    }

    int Count() const { return _count; }
    bool IsEmpty() const { return _count == 0; }

    T* Data() { return _block ? static_cast<T*>(_block) : reinterpret_cast<T*>(_inner); }
    const T* Data() const { return _block ? static_cast<const T*>(_block) : reinterpret_cast<const T*>(_inner); }

    T& operator[](int index) { return Data()[Checked(index)]; }
    const T& operator[](int index) const { return Data()[Checked(index)]; }

    T* begin() { return Data(); }
    T* end() { return Data() + _count; }
    const T* begin() const { return Data(); }
    const T* end() const { return Data() + _count; }

    operator std::span<const T>() const { return {Data(), static_cast<std::size_t>(_count)}; }

    void Add(T element)
    {
        Reserve(_count + 1);
        Data()[_count++] = element;
    }

    void Insert(int index, T element)
    {
        if (index != _count)
            Checked(index);
        Reserve(_count + 1);
        auto* place = Data() + index;
        std::memmove(static_cast<void*>(place + 1), place, (_count - index) * sizeof(T));
        *place = element;
        ++_count;
    }

    // keeps the order of the others
    void RemoveAt(int index)
    {
        auto* place = Data() + Checked(index);
        std::memmove(static_cast<void*>(place), place + 1, (_count - index - 1) * sizeof(T));
        --_count;
    }

    // puts the last element into the gap
    void RemoveAtSwapBack(int index)
    {
        Data()[Checked(index)] = Data()[_count - 1];
        --_count;
    }

    void Clear() { _count = 0; }

    // The elements must not be this buffer's own.
    void Assign(std::span<const T> elements)
    {
        Reserve(static_cast<int>(elements.size()));
        _count = static_cast<int>(elements.size());
        if (_count > 0)
            std::memcpy(static_cast<void*>(Data()), elements.data(), elements.size_bytes());
    }

private:
    static_assert(std::is_trivially_copyable_v<T>);
    static constexpr int InnerCapacity = Detail::InnerCapacity<T>();

    int Checked(int index) const
    {
        if (static_cast<unsigned>(index) >= static_cast<unsigned>(_count)) [[unlikely]]
            Detail::ThrowBufferIndex(index, _count);
        return index;
    }

    void Reserve(int count)
    {
        if (count > (_block ? _capacity : InnerCapacity)) [[unlikely]]
            _block = Detail::GrowBuffer(_block, Data(), sizeof(T), _count, count, _capacity);
    }

    void Take(Buffer& other)
    {
        // no pointer leads into the object itself, so its bytes may move
        std::memcpy(static_cast<void*>(this), &other, sizeof(Buffer));
        other._block = nullptr;
        other._count = 0;
    }

    void* _block = nullptr;
    int _count = 0;
    int _capacity = 0;
    alignas(T) std::byte _inner[InnerCapacity * sizeof(T)];
};

}
