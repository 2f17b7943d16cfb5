#pragma once

#include "engine/base/format.h"
#include "engine/describe/type_table.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/scenes.h"

namespace Lib::Engine
{

// A behaviour that exists once and is reached from anywhere:
//
//   class MainObject final : public EngineSingleton<MainObject>
//
// Its description names SceneBehaviour as the base. A class that overrides OnCreated or OnDestroyed decides whether
// and when it calls the ones here.
template <class T>
class EngineSingleton : public SceneBehaviour
{
public:
    class NotFoundException : public Error
    {
    public:
        NotFoundException() : Error(Format("Singleton {0} was not found in scene!", TypeOf<T>().FullName)) {}
    };

    class MultipleInstancesException : public Error
    {
    public:
        MultipleInstancesException() : Error(Format("Multiple instances of {0} were created!", TypeOf<T>().FullName)) {}
    };

    // The registered object; else the first one on an active node; else a new one on a node of its own, where the
    // class allows that. A NotFoundException without any.
    static T& Instance()
    {
        if (auto* instance = _instance.Get())
            return *instance;

        _instance = FindFirst<T>();
        if (!_instance)
        {
            if (!T::AllowAutoCreate())
                throw NotFoundException();
            _instance = MakeNode(TypeOf<T>().Name).template AddComponent<T>();
        }
        return *_instance;
    }

    // neither searches nor creates
    static bool InstanceExists() { return static_cast<bool>(_instance); }

    // Asked before there is any object, so a subclass hides it with a static function of its own.
    static bool AllowAutoCreate() { return false; }

    virtual bool IsDontDestroyOnLoad() const { return true; }

protected:
    void OnCreated() override
    {
        if (_instance && _instance != this)
            throw MultipleInstancesException();

        _instance = static_cast<T*>(this);
        if (IsDontDestroyOnLoad())
            KeepAcrossScenes(Node());
    }

    // Also when a second object goes: the next Instance() searches again and finds the first.
    void OnDestroyed() override { _instance = nullptr; }

private:
    static inline Ref<T> _instance;
};

}
