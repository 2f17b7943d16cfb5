#pragma once

#include "screens/social/chat/chat_item_view.h"
#include "ui/lists/initializable_list_adapter.h"

namespace App::Client::Meta::Views::Chat
{

// The latest messages. It follows new ones until the player scrolls up, and again once he is back at the end. Rows fade
// out towards the top.
class ChatScrollAdapter final : public UI::Zqa::InitializableListAdapter<ChatItemModel>,
                                public Lib::Engine::IWheelHandler
{
public:
    int MaxMessages() const { return _maxMessages; }

    void AddItem(ChatItemModel model);

    // An empty list is at its end.
    void ClearItems();
    void ScrollToLastImmediately();

    void HideAllContextMenusExcept(const ChatItemView* row);

    static void Describe(TypeBuilder<ChatScrollAdapter>& type);

private:
    bool IsRecyclable(const Lib::Engine::ItemViewsHolder&) const override { return false; }
    void OnItemClicked(Lib::Engine::ItemViewsHolder& holder) override;
    void OnPositionChanged(double position) override;
    void OnDragEnded() override;
    void OnWheel(Lib::Engine::PointerEvent&) override { OnDragEnded(); }
    float AlphaOf(const RectTransform& row) const;

    Ref<SceneNode> _empty; // shown until there is a message
    int _maxMessages = 50;
    float _newItemScrollAppearTime = 0.1f;
    float _topDisappearDistance = 50; // units
    bool _stickToBottom = true;
};

}
