#pragma once

#include "engine/scene/rect_transform.h"

namespace Lib::Engine
{

// One row or cell of a list adapter, which shows now this item and now that. A subclass keeps the row's views.
class ItemViewsHolder
{
public:
    virtual ~ItemViewsHolder() = default;

    RectTransform& Root() const { return *_root; }
    int ItemIndex() const { return _itemIndex; }

    // Once, when the root has been made and is active.
    virtual void CollectViews() {}

    // A marked row is laid out and measured in this frame, then unmarked. So is every row that gets another item, or
    // another width.
    virtual void MarkForRebuild() { _isMarked = true; }
    virtual void UnmarkForRebuild() { _isMarked = false; }

private:
    friend class ListAdapter;

    Ref<RectTransform> _root;
    int _itemIndex = 0;
    bool _isMarked = false;
};

}
