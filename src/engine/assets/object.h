#pragma once

#include "engine/base/log_context.h"
#include "engine/describe/forward.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

namespace Lib::Engine
{

class Object;

// Names one object and never another one, also after its end. {0, 0} names none.
struct ObjectHandle
{
    std::uint32_t Index = 0;
    std::uint32_t Generation = 0;

    bool operator==(const ObjectHandle&) const = default;

    // none when the object is gone
    Object* Find() const;
};

// The base of all nodes, components and assets.
//
// Each object has a handle, through which any number of Ref<T> find it for as long as it lives. Main
// thread only.
class Object : public ILogContext
{
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    ~Object() override;

    virtual const std::string& Name() const = 0;
    virtual void SetName(std::string name) = 0;

    ObjectHandle Handle() const { return _handle; }

    // the name and class that logs show: "Star0 (SceneNode)"
    std::string Text() const override;

    static void Describe(TypeBuilder<Object>& type);

protected:
    Object();

    // From here on all references to this object read as none. For owners that keep the memory a
    // little longer, because the object's own functions may still be running.
    void Expire();
    bool IsExpired() const { return _handle.Find() == nullptr; }

private:
    ObjectHandle _handle;
};

// All living objects by handle. The array only grows; it is left to the system at exit, because
// objects with static lifetime may end after everything else.
struct ObjectTable
{
    struct Entry
    {
        Object* Target;
        std::uint32_t Generation;
        std::uint32_t NextFree;
    };
    static inline Entry* Entries = nullptr;
};

inline Object* ObjectHandle::Find() const
{
    if (Index == 0)
        return nullptr;
    auto& entry = ObjectTable::Entries[Index];
    return entry.Generation == Generation ? entry.Target : nullptr;
}

}

template <>
struct std::hash<Lib::Engine::ObjectHandle>
{
    std::size_t operator()(const Lib::Engine::ObjectHandle& handle) const noexcept
    {
        return std::hash<std::uint64_t>()(std::uint64_t{handle.Generation} << 32 | handle.Index);
    }
};
