#pragma once

#include "engine/assets/ref.h"
#include "engine/base/color.h"
#include "engine/base/delegate.h"
#include "engine/base/vectors.h"
#include "ui/views/i_initializable.h"

#include <optional>
#include <string>
#include <vector>

namespace Lib::Engine
{

class Sprite;

}

namespace Lib::Engine::UI
{

// The part of InitializableRef that doesn't depend on the type.
class AInitializableRef
{
public:
    virtual ~AInitializableRef() = default;

    const std::vector<Ref<Object>>& WeakTargets() const { return _targets; }
    virtual bool Reaches(const Object& target) const = 0;

    static void Describe(TypeBuilder<AInitializableRef>& type);

private:
    std::vector<Ref<Object>> _targets;
};

// Hands a value to views that a file names, whatever their classes:
//
//   "_title": { "_targets": ["@Title:StringToGwvTextView"] }
//
// One for a new type of data is added to the type table where that type's module registers its own.
template <class T>
class InitializableRef : public AInitializableRef, public IInitializable<T>
{
public:
    // Targets that take no T are skipped.
    void Init(const T& data) override
    {
        for (auto& target : WeakTargets())
            if (auto* view = dynamic_cast<IInitializable<T>*>(target.Get()))
                view->Init(data);
    }

    // Here one that takes no T is a CastError.
    const std::vector<Ref<IInitializable<T>>>& Targets()
    {
        if (!_castTargets)
        {
            std::vector<Ref<IInitializable<T>>> cast;
            for (auto& target : WeakTargets())
                cast.push_back(target ? target.template Cast<IInitializable<T>>() : nullptr);
            _castTargets = std::move(cast);
        }
        return *_castTargets;
    }

    bool Reaches(const Object& target) const final { return dynamic_cast<const IInitializable<T>*>(&target); }

    static void Describe(TypeBuilder<InitializableRef>& type) { type.template Define<AInitializableRef>({}); }

private:
    std::optional<std::vector<Ref<IInitializable<T>>>> _castTargets;
};

using StringInitializableRef = InitializableRef<std::string>;
using IntInitializableRef = InitializableRef<int>;
using FloatInitializableRef = InitializableRef<float>;
using BoolInitializableRef = InitializableRef<bool>;
using Vector2InitializableRef = InitializableRef<Vector2>;
using Vector3InitializableRef = InitializableRef<Vector3>;
using ColorInitializableRef = InitializableRef<Color>;
using SpriteInitializableRef = InitializableRef<Ref<Sprite>>;
using ActionInitializableRef = InitializableRef<Delegate<void()>>;
using ActionIntInitializableRef = InitializableRef<Delegate<void(int)>>;
using ActionFloatInitializableRef = InitializableRef<Delegate<void(float)>>;
using ActionBoolInitializableRef = InitializableRef<Delegate<void(bool)>>;
using ActionStringInitializableRef = InitializableRef<Delegate<void(const std::string&)>>;

}
