#pragma once

#include "engine/base/log_context.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/entity_manager.h"

#include <cstdint>
#include <type_traits>
#include <vector>

namespace Lib::Engine::ECS
{

// Changes that are recorded now and made later, in the order of recording.
//
// - A command whose entity is gone by then is skipped; so is a Set, Append or Modify whose component is
//   gone. Several systems may end the same thing in one tick.
// - A command that throws is logged, and the rest is played.
class CommandBuffer
{
public:
    explicit CommandBuffer(EntityManager& entities) : _entities(entities) {}

    // Returns the final handle: later commands may use and store it. The entity exists from playback on,
    // where it also takes its place in the order of creation.
    Entity CreateEntity(const Archetype& types = {});
    void DestroyEntity(Entity entity) { Record(Kind::Destroy, entity, NoType); }

    // A component that is already there starts anew.
    template <class T>
    void Add(Entity entity)
    {
        static_assert(!Detail::IsObject<T>);
        Record(Kind::Add, entity, ComponentTypeOf<T>());
    }

    template <class T>
    void Add(Entity entity, const T& value)
    {
        RecordValue(Kind::Add, entity, value);
    }

    template <class T>
    void Set(Entity entity, const T& value)
    {
        RecordValue(Kind::Set, entity, value);
    }

    template <class T>
    void Remove(Entity entity)
    {
        Remove(entity, ComponentTypeOf<T>());
    }

    template <class T>
    void Append(Entity entity, const T& element)
    {
        auto append = [](void* buffer, const void* value, std::size_t) {
            static_cast<Buffer<T>*>(buffer)->Add(*static_cast<const T*>(value));
        };
        Record(Kind::Append, entity, ComponentTypeOf<Buffer<T>>(), &element, sizeof(T), append);
    }

    // Changes the value that is found at playback, so that several users can each change a part of it:
    //     commands.Modify<SeenBy>(actor, [player](SeenBy& seen) { seen.Players |= 1u << player; });
    // The function is kept as bytes: it captures plain values only.
    template <class T, class Change>
    void Modify(Entity entity, const Change& change)
    {
        static_assert(std::is_trivially_copyable_v<Change> && alignof(Change) <= alignof(Block));
        auto call = [](void* component, const void* kept, std::size_t) {
            (*static_cast<const Change*>(kept))(*static_cast<T*>(component));
        };
        Record(Kind::Modify, entity, ComponentTypeOf<T>(), &change, sizeof(Change), call);
    }

    // by run-time type, with the bytes of a data component
    void Add(Entity entity, ComponentType type, const void* value)
    {
        Record(Kind::Add, entity, type, value, type.Size());
    }
    void Remove(Entity entity, ComponentType type) { Record(Kind::Remove, entity, type); }

    bool IsEmpty() const { return _recorded.empty(); }

    // What is recorded during playback waits for the next one.
    void Play(const ILogContext* context = nullptr);

    // forgets what was recorded
    void Drop() { _recorded.clear(); }

private:
    enum class Kind : std::uint8_t
    {
        Create,
        Destroy,
        Add,
        Set,
        Remove,
        Append,
        Modify
    };

    // changes a component by the recorded bytes; without one, the bytes are its new value
    using Apply = void (*)(void* component, const void* bytes, std::size_t size);

    // Commands and their bytes lie one after the other in blocks, so that recording allocates nothing once
    // the buffer has grown.
    struct alignas(16) Block
    {
        std::byte Bytes[16];
    };

    struct alignas(16) Command
    {
        Entity Target;
        Apply Change;
        std::uint32_t Size;
        ComponentType Type;
        Kind Action;

        const void* Bytes() const { return this + 1; }
        std::size_t Blocks() const { return (sizeof(Command) + Size + sizeof(Block) - 1) / sizeof(Block); }
    };

    static constexpr ComponentType NoType = ComponentType(0);

    template <class T>
    void RecordValue(Kind kind, Entity entity, const T& value)
    {
        static_assert(!Detail::IsObject<T>);
        if constexpr (Detail::IsBuffer<T>)
            Record(kind, entity, ComponentTypeOf<T>(), value.Data(), value.Count() * sizeof(*value.Data()),
                   AssignTo<T>);
        else
            Record(kind, entity, ComponentTypeOf<T>(), &value, std::is_empty_v<T> ? 0 : sizeof(T));
    }

    template <class T>
    static void AssignTo(void* buffer, const void* elements, std::size_t size)
    {
        using Element = std::remove_cvref_t<decltype(*std::declval<T&>().Data())>;
        static_cast<T*>(buffer)->Assign({static_cast<const Element*>(elements), size / sizeof(Element)});
    }

    void Record(Kind kind, Entity entity, ComponentType type, const void* bytes = nullptr, std::size_t size = 0,
                Apply apply = nullptr);
    const Command* At(std::size_t block) const;
    void Play(const Command& command, std::size_t next);
    void Create(const Command& command, std::size_t next);

    EntityManager& _entities;
    std::vector<Block> _recorded;
    std::vector<Block> _playing;
    bool _isPlaying = false;
};

}
