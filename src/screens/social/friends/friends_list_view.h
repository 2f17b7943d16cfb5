#pragma once

#include "engine/base/ordered_map.h"
#include "engine/ui/lists/data_list.h"
#include "screens/social/friends/friends_element_view.h"

namespace App::Client::Meta::Views::Friends
{

// The rows of one tab. One of them may be marked, with its menu open, until the list moves or changes.
class FriendsScrollAdapter final : public Lib::Engine::ListAdapter
{
public:
    void InitializeAdapter();

    // does nothing for an equal list
    void SetData(std::vector<FriendData> rows);

    static void Describe(TypeBuilder<FriendsScrollAdapter>& type);

private:
    void UpdateViewsHolder(Lib::Engine::ItemViewsHolder& holder) override;
    void OnItemClicked(Lib::Engine::ItemViewsHolder& holder) override;
    void OnPositionChanged(double position) override;

    void Mark(const Lib::Engine::ItemViewsHolder& holder);
    void Unmark();
    void CloseMenu();

    Ref<RectTransform> _selection;
    int _indexHighlighted = -1;
    Lib::Engine::DataList<FriendData> _data{*this};
    Ref<FriendsElementView> _rowWithMenu;
};

// Its node also has the tab's button.
class MetaFriendsTapView final : public SceneBehaviour
{
public:
    void ChangeState(bool isActive);
    void UpdateCounter(const std::string& key, int count);

    static void Describe(TypeBuilder<MetaFriendsTapView>& type);

private:
    Ref<SceneNode> _onState;
    Ref<SceneNode> _offState;
    Ref<TextLabel> _counterText;
};

// Three tabs with counters, and the list of the chosen one or what to do about an empty one.
class FriendsListView final : public SceneBehaviour
{
public:
    struct TapSettings
    {
        Ref<MetaFriendsTapView> TapButton;
        std::string LocalizationKey; // with [AMOUNT]
        std::string WelcomeTextLocalizationKey;

        static void Describe(TypeBuilder<TapSettings>& type);
    };

    void Initialize(FriendsModel& model, Lib::Engine::CompositeDisposable& disposables);
    void UpdateFriends(const std::vector<FriendData>& rows);
    void UpdateContactsType(const ContactType& type);

    static void Describe(TypeBuilder<FriendsListView>& type);

private:
    void UpdateCounters();

    Ref<SceneNode> _welcome;
    Ref<TextLabel> _welcomeText;
    Lib::Engine::Map<ContactType, TapSettings> _tapSettings;
    Ref<FriendsScrollAdapter> _scrollAdapter;
};

}
