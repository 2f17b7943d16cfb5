#pragma once

#include "engine/scene/scene_node.h"
#include "engine/ui/layout/fitters.h"
#include "engine/ui/lists/data_list.h"
#include "ui/views/i_initializable.h"

namespace Lib::Engine::UI::Zqa
{

// A row with an IInitializable<T> at its root. A fitter there works only while the row is measured.
template <class T>
class InitializableItemViewsHolder final : public ItemViewsHolder, public IInitializable<T>
{
public:
    void Init(const T& data) override { _view->Init(data); }

    void CollectViews() override
    {
        _view = Root().Node().template FindComponent<IInitializable<T>>();
        _contentSizeFitter = Root().Node().template FindComponent<ContentSizeFitter>();
        SwitchFitter(false);
    }

    void MarkForRebuild() override
    {
        ItemViewsHolder::MarkForRebuild();
        SwitchFitter(true);
    }

    void UnmarkForRebuild() override
    {
        SwitchFitter(false);
        ItemViewsHolder::UnmarkForRebuild();
    }

private:
    void SwitchFitter(bool isOn)
    {
        if (_contentSizeFitter)
            _contentSizeFitter->SetEnabled(isOn);
    }

    Ref<IInitializable<T>> _view;
    Ref<ContentSizeFitter> _contentSizeFitter;
};

// A list of any length, of which only the visible rows exist. A subclass's description names ListAdapter as the base.
template <class T>
class InitializableListAdapter : public ListAdapter, public IInitializable<std::vector<T>>
{
public:
    void Init(const std::vector<T>& data) override { Data().Reset(data); }

    DataList<T>& Data()
    {
        if (!IsInitialized())
            Initialize();
        return _data;
    }

protected:
    using Holder = InitializableItemViewsHolder<T>;

    std::unique_ptr<ItemViewsHolder> CreateViewsHolder(int index) override { return MakeHolder<Holder>(index); }

    // the adapter measures the row afterwards
    void UpdateViewsHolder(ItemViewsHolder& holder) override
    {
        static_cast<Holder&>(holder).Init(_data[holder.ItemIndex()]);
    }

private:
    DataList<T> _data{*this};
};

}
