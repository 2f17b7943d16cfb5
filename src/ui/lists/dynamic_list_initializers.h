/*
 * Fills a scene node with one pooled view for each record of a list. A shared base holds the
 * parent and the blueprint and takes or gives back single views; two initializers build on it,
 * each with its own list of the views it has. One pairs views with records by position, the other
 * by a key read from the record. In both, a call of Init reuses the views at hand, takes the
 * missing ones, gives back the surplus and passes each record on to its view.
 */
#pragma once

#include "engine_support/pooling/object_pool.h"
#include "ui/views/i_initializable.h"

#include <algorithm>
#include <functional>
#include <vector>

// Lists with one pooled view for each record. The template has an IInitializable<T> at its root.

namespace Lib::Engine::UI::Collections
{

template <class T>
class ADynamicListInitializer : public IInitializable<std::vector<T>>
{
public:
    // Gives no view back: an owner that wants them gone must clear the list first.
    virtual ~ADynamicListInitializer() = default;

    SceneNode& ViewParent() const { return *_viewParent; }

protected:
    struct ViewData
    {
        Ref<SceneNode> Object;
        Ref<IInitializable<T>> View;
    };

    ADynamicListInitializer(SceneNode& viewParent, Ref<SceneNode> blueprint)
        : _viewParent(&viewParent),
          _blueprint(blueprint)
    {}

    // View is empty when nothing at the node takes a T, which the constructor that adopts children
    // relies on.
    static ViewData ViewOn(SceneNode& node) { return {&node, node.FindComponent<IInitializable<T>>()}; }

    // as the parent's last child
    ViewData CreateView() const { return ViewOn(Pooling::ObjectPool::Take(_blueprint, &ViewParent())); }

    static void DestroyView(const ViewData& view)
    {
        // A view whose node is gone already is passed over.
        if (view.Object)
            Pooling::ObjectPool::ReturnOrDestroy(*view.Object);
    }

private:
    Ref<SceneNode> _viewParent;
    Ref<SceneNode> _blueprint;
};

// The n-th view shows the n-th record.
template <class T>
class DynamicElementListInitializer final : public ADynamicListInitializer<T>, public IClearable
{
public:
    // Existing views are the children that take a T; other children are never touched.
    DynamicElementListInitializer(SceneNode& viewParent, Ref<SceneNode> blueprint, bool useExistingViews = false)
        : ADynamicListInitializer<T>(viewParent, blueprint)
    {
        if (!useExistingViews)
            return;
        // Adopted children are treated like created views from here on, so a shorter list gives
        // them back too, the last first.
        for (auto& child : viewParent.Children())
            if (auto view = this->ViewOn(*child); view.View)
                _itemViews.push_back(view);
    }

    void Init(const std::vector<T>& data) override
    {
        ShrinkTo(data.size());
        while (_itemViews.size() < data.size())
            _itemViews.push_back(this->CreateView());
        // a view may have its list cleared
        for (std::size_t i = 0; i < std::min(data.size(), _itemViews.size()); ++i)
            _itemViews[i].View->Init(data[i]);
    }

    void Clear() override { ShrinkTo(0); }

    std::vector<Ref<SceneNode>> ItemViews() const
    {
        std::vector<Ref<SceneNode>> nodes;
        for (auto& view : _itemViews)
            nodes.push_back(view.Object);
        return nodes;
    }

private:
    void ShrinkTo(std::size_t count)
    {
        while (_itemViews.size() > count)
        {
            // A copy, because pop_back ends the element. The view leaves the list before its node
            // is given back, so the list never holds a returned one.
            const auto last = _itemViews.back();
            _itemViews.pop_back();
            this->DestroyView(last);
        }
    }

    std::vector<typename ADynamicListInitializer<T>::ViewData> _itemViews;
};

// A record keeps its view for as long as its key is in the list. Views are never moved: a new one is put behind that of
// the record before it.
template <class TData, class TKey>
class KeyBasedListInitializer final : public ADynamicListInitializer<TData>
{
public:
    using KeySelector = std::function<TKey(const TData&)>;

    KeyBasedListInitializer(SceneNode& viewParent, Ref<SceneNode> blueprint, KeySelector keySelector)
        : ADynamicListInitializer<TData>(viewParent, blueprint),
          _keySelector(std::move(keySelector))
    {
        // An empty function would otherwise fail only at the first record.
        if (!_keySelector)
            throw ArgumentNullError("keySelector");
    }

    void Init(const std::vector<TData>& data) override
    {
        // Each view counts as left over until a record claims it.
        for (auto& item : _itemViews)
            item.IsPresent = false;

        // With views A, B, C and records A, X, C: A is at 0, so X is put at 1, which moves B to 2
        // and C to 3. B is then given back, and A, X, C remain.
        int position = 0;
        for (auto& record : data)
        {
            // Of two records with the same key, the second finds the first one's view and is shown
            // in its place.
            auto& item = ItemFor(_keySelector(record), position);
            item.IsPresent = true;
            position = item.View.Object->SiblingIndex() + 1;
            item.View.View->Init(record);
        }

        for (auto& item : std::exchange(_itemViews, {}))
        {
            if (item.IsPresent)
                _itemViews.push_back(std::move(item));
            else
                this->DestroyView(item.View);
        }
    }

    void Clear() { Init({}); }

private:
    struct Item
    {
        TKey Key;
        typename ADynamicListInitializer<TData>::ViewData View;
        bool IsPresent = false;
    };

    Item& ItemFor(TKey key, int position)
    {
        if (auto known = std::ranges::find(_itemViews, key, &Item::Key); known != _itemViews.end())
            return *known;
        const auto view = this->CreateView();
        view.Object->SetSiblingIndex(position);
        // The reference holds only until the next view is added, so Init finishes with it before
        // it asks for another.
        return _itemViews.emplace_back(std::move(key), view);
    }

    KeySelector _keySelector;
    std::vector<Item> _itemViews;
};

}
