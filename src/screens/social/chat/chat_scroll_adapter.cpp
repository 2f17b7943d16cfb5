#include "screens/social/chat/chat_scroll_adapter.h"

#include "engine/describe/type_builder.h"

namespace App::Client::Meta::Views::Chat
{

using namespace Lib::Engine;

static constexpr ScrollAim AtEnd{1, 1};

static ChatItemView& RowOf(const ItemViewsHolder& holder)
{
    return *holder.Root().Node().FindComponent<ChatItemView>();
}

void ChatScrollAdapter::AddItem(ChatItemModel model)
{
    auto& messages = Data();
    messages.Add(std::move(model));
    _empty->SetActive(false);
    while (messages.Count() > _maxMessages)
        messages.RemoveAt(0);
    if (_stickToBottom && !IsDragging())
        SmoothScrollTo(messages.Count() - 1, AtEnd, {.Seconds = _newItemScrollAppearTime, .Overrides = true});
}

void ChatScrollAdapter::ClearItems()
{
    _stickToBottom = true;
    _empty->SetActive(true);
    if (Data().Count() > 0)
        Data().Reset({});
}

void ChatScrollAdapter::ScrollToLastImmediately()
{
    if (Data().Count() > 0)
        JumpTo(Data().Count() - 1, AtEnd);
}

void ChatScrollAdapter::HideAllContextMenusExcept(const ChatItemView* row)
{
    for (auto& shown : VisibleHolders())
        if (auto& other = RowOf(*shown); &other != row)
            other.SetContextMenuShown(false);
}

void ChatScrollAdapter::OnItemClicked(ItemViewsHolder& holder)
{
    auto& row = RowOf(holder);
    HideAllContextMenusExcept(&row);
    row.ToggleContextMenu();
}

void ChatScrollAdapter::OnDragEnded() { _stickToBottom = LastVisibleIndex() == ItemCount() - 1; }

void ChatScrollAdapter::OnPositionChanged(double)
{
    for (auto& shown : VisibleHolders())
        RowOf(*shown).SetAlpha(AlphaOf(shown->Root()));
}

// by how far the row's middle lies below the list's top edge
float ChatScrollAdapter::AlphaOf(const RectTransform& row) const
{
    auto& viewport = View().Viewport();
    const auto corners = row.WorldCorners();
    const float middle = viewport.PointInRect((corners[0] + corners[1]) / 2.f).y;
    return std::clamp((viewport.LocalRect().Y + viewport.Size().y - middle) / _topDisappearDistance, 0.f, 1.f);
}

void ChatScrollAdapter::Describe(TypeBuilder<ChatScrollAdapter>& type)
{
    type.Define<ListAdapter>({
        FIELD(_empty, .Required = true),
        FIELD(_maxMessages),
        FIELD(_newItemScrollAppearTime),
        FIELD(_topDisappearDistance, .Json = "_topDissapearDistance"),
        FIELD(_stickToBottom),
    });
}

}
