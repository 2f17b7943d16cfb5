#pragma once

#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_node.h"
#include "ui/views/initializable_ref.h"

#include <vector>

// Lists with authored views. Those beyond the records get T(), which for pointers and optionals is none.

namespace Lib::Engine::UI::Collections
{

// Records beyond the views are not shown.
template <class T>
class FixedElementListInitializer : public IInitializable<std::vector<T>>
{
public:
    // The views must outlive it, as the references of its owner do.
    explicit FixedElementListInitializer(std::vector<IInitializable<T>*> itemViews) : _itemViews(std::move(itemViews))
    {}
    virtual ~FixedElementListInitializer() = default;

    void Init(const std::vector<T>& data) override
    {
        for (std::size_t i = 0; i < _itemViews.size(); ++i)
            if (const auto record = GetDataOrDefault(data, i); ShouldUpdate(record, i))
                _itemViews[i]->Init(record);
    }

    virtual bool ShouldUpdate(const T& /*data*/, std::size_t /*index*/) const { return true; }

    static T GetDataOrDefault(const std::vector<T>& list, std::size_t index)
    {
        return index < list.size() ? list[index] : T();
    }

private:
    std::vector<IInitializable<T>*> _itemViews;
};

// Leaves a view alone whose record equals the one before. Pointers are compared by what they point to.
template <class T>
class FastFixedElementListInitializer final : public FixedElementListInitializer<T>
{
public:
    using FixedElementListInitializer<T>::FixedElementListInitializer;

    void Init(const std::vector<T>& data) override
    {
        FixedElementListInitializer<T>::Init(data);
        _lastList = data;
    }

    bool ShouldUpdate(const T& data, std::size_t index) const override
    {
        const auto last = this->GetDataOrDefault(_lastList, index);
        if constexpr (requires { *data == *last; })
            if (data && last)
                return !(*data == *last);
        return !(data == last);
    }

private:
    std::vector<T> _lastList;
};

// Is added to the type table for each T, after InitializableRef<T>.
template <class T>
class FixedElementListView : public SceneBehaviour, public IInitializable<std::vector<T>>
{
public:
    // More records than views are an error entry, and change nothing.
    void Init(const std::vector<T>& data) override
    {
        if (data.size() > _views.size())
            return Logging::DebugLogger::LogError(
                Whole().Class->FullName,
                Format("Too many entries, can't display them all {0} vs {1}", data.size(), _views.size()), &Node());

        for (std::size_t i = 0; i < _views.size(); ++i)
            _views[i].Init(FixedElementListInitializer<T>::GetDataOrDefault(data, i));
    }

    static void Describe(TypeBuilder<FixedElementListView>& type)
    {
        type.template Define<SceneBehaviour>({FIELD(_views)});
    }

private:
    std::vector<InitializableRef<T>> _views;
};

}
