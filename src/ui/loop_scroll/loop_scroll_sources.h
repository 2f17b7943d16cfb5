#pragma once

#include "core/bus/reactive_collection.h"
#include "engine/base/error.h"
#include "engine/scene/scene_node.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

#include <string>
#include <vector>

// What fills the cells of a LoopScrollRect. The screen owns its source, in a shared_ptr:
//
//   _source = std::make_shared<LoopScrollListSource<Stage>>();
//   _source->Data = stages;
//   _list->SetDataSource(_source);
//   _list->TotalCount = std::ssize(stages);
//   _list->RefillCells();

namespace Lib::Engine::UI::LoopScroll
{

// Calls the cell's operation ScrollCellIndex.
class LoopScrollSendIndexSource final : public ILoopScrollDataSource
{
public:
    static LoopScrollSendIndexSource& Instance()
    {
        static LoopScrollSendIndexSource instance;
        return instance;
    }

    void ProvideData(SceneNode& cell, int index) override { cell.SendMessage("ScrollCellIndex", Value::Of(index)); }
};

// Calls the cell's operation ScrollCellContent.
template <class T>
class LoopScrollArraySource final : public ILoopScrollDataSource
{
public:
    explicit LoopScrollArraySource(std::vector<T> objectsToFill) : _objectsToFill(std::move(objectsToFill)) {}

    void ProvideData(SceneNode& cell, int index) override
    {
        if (index < 0 || index >= std::ssize(_objectsToFill))
            throw IndexError("The index lies outside the array.");
        cell.SendMessage("ScrollCellContent", Value::Of<T>(_objectsToFill[static_cast<std::size_t>(index)]));
    }

private:
    std::vector<T> _objectsToFill;
};

// Its owner fills the list and tells the view the count. A cell is named after its index.
template <class TSetting>
class LoopScrollListSource : public ILoopScrollDataSource
{
public:
    EventList<const TSetting&> DataProvided;
    std::vector<TSetting> Data;

    void ProvideData(SceneNode& cell, int index) override
    {
        if (index >= std::ssize(Data))
            return;
        if (index < 0)
            throw IndexError("The index lies outside the list.");
        const auto& setting = Data[static_cast<std::size_t>(index)];
        cell.SetName(std::to_string(index));
        cell.FindComponent<ILoopScrollItem<TSetting>>()->Init(setting);
        DataProvided.Raise(setting);
    }
};

// Binds a view to a collection, which must outlive it. The owner calls Update once a frame.
template <class TSource, class TSetting>
class LoopScrollReactiveDataSource
{
public:
    using Selector = Delegate<TSetting(const TSource& item, int index)>;

    EventList<const TSetting&> DataProvided;

    // Without a blueprint the view keeps its own.
    LoopScrollReactiveDataSource(LoopScrollRect& rect, const Basis::IReadOnlyReactiveCollection<TSource>& collection,
                                 Selector settingSelector, Ref<SceneNode> blueprint = {})
        : _rect(&rect),
          _collection(collection),
          _settingSelector(std::move(settingSelector))
    {
        rect.SetDataSource(_link);
        if (blueprint)
            rect.Blueprint = blueprint;
        if (!rect.Blueprint || !rect.Blueprint->FindComponent<ILoopScrollItem<TSetting>>())
            throw ArgumentError(
                "Blueprint must not be null and contain a component implementing ILoopScrollItem in it's root!");

        auto mark = [link = std::weak_ptr(_link)](const auto&) {
            if (auto alive = link.lock())
                alive->Source.MarkForRefresh();
        };
        _countListener = collection.CountChangedEvent.Add(mark);
        _replaceListener = collection.ReplaceEvent.Add(mark);
    }

    virtual ~LoopScrollReactiveDataSource() { LoopScrollReactiveDataSource::Dispose(); }

    void MarkForRefresh() { _dirty = true; }

    // With the same count the cells stay where they are; with another the view returns to the first item.
    void Update()
    {
        if (!std::exchange(_dirty, false))
            return;
        const int before = std::exchange(_rect->TotalCount, _collection.Count());
        if (_collection.Count() == 0)
            _rect->ClearCells();
        else if (_collection.Count() == before)
            _rect->RefreshCells();
        else
            _rect->RefillCells(0);
    }

    virtual void ProvideData(SceneNode& cell, int index)
    {
        if (index < 0 || index >= _collection.Count())
            throw IndexError("The index lies outside the collection.");
        const auto setting = _settingSelector(_collection[index], index);
        cell.FindComponent<ILoopScrollItem<TSetting>>()->Init(setting);
        DataProvided.Raise(setting);
    }

    virtual void Dispose()
    {
        _link.reset();
        _countListener.Dispose();
        _replaceListener.Dispose();
    }

private:
    // What view and collection know of it, for as long as it is bound.
    struct Link final : ILoopScrollDataSource
    {
        explicit Link(LoopScrollReactiveDataSource& source) : Source(source) {}
        void ProvideData(SceneNode& cell, int index) override { Source.ProvideData(cell, index); }

        LoopScrollReactiveDataSource& Source;
    };

    Ref<LoopScrollRect> _rect;
    const Basis::IReadOnlyReactiveCollection<TSource>& _collection;
    Selector _settingSelector;
    bool _dirty = true;
    std::shared_ptr<Link> _link = std::make_shared<Link>(*this);
    Subscription _countListener;
    Subscription _replaceListener;
};

}
