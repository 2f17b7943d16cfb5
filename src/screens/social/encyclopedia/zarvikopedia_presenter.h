/*
 * Declares the encyclopedia screen, the tabs of its sections and the data source behind its list
 * of articles. The screen shares the data source with the list and sets its section when a tab is
 * chosen; the list then has its cells filled by index from that section.
 */
#pragma once

#include "app/meta/meta_routes.h"
#include "config/meta/zarvikopedia_config.h"
#include "screens/main/preview/start_classes_players_view.h"
#include "screens/names.h"
#include "ui/loop_scroll/i_loop_scroll_data_source.h"

namespace Lib::Engine
{
class Toggle;
class ToggleGroup;
}

namespace Lib::Engine::UI::LoopScroll
{
class LoopVerticalScrollRect;
}

namespace App::Statistics::Client
{
class ToggleSelectedStatEventBehaviour;
}

namespace App::Client::Meta::Views
{

// Fills the list with the articles of the chosen section.
class ArticleDataSource final : public UI::LoopScroll::ILoopScrollDataSource
{
public:
    ArticleDataSource(const Configs::ZarvikopediaConfig& config, Ref<StartClassesPlayersView> preview);

    // The index must lie within the config's sections, otherwise at() throws. Cells already in the
    // list are not touched; the caller clears and refills them.
    void SetCurrentSection(int index);
    const Configs::ASectionConfig& CurrentSectionConfig() const { return *_currentSectionConfig; }

    // whether articles look different in the middle of the list
    bool IsArticleDependedOnScroll() const { return _isArticleDependedOnScroll; }

    void ProvideData(SceneNode& cell, int index) override;

private:
    // Only a reference, so the config must outlive the data source.
    const Configs::ZarvikopediaConfig& _config;
    Ref<StartClassesPlayersView> _startClassesPlayersView;
    // Points into the config's sections, which own it; set by the constructor, so it is not null
    // afterwards.
    const Configs::ASectionConfig* _currentSectionConfig = nullptr;
    bool _isArticleDependedOnScroll = false;
};

// The tab of a section.
class SectionButton final : public SceneBehaviour
{
public:
    void Init(const Configs::ASectionConfig& section, Ref<Lib::Engine::ToggleGroup> group);
    void SetTextColor(const Lib::Engine::Color& color);
    const Ref<Lib::Engine::Toggle>& Button() const { return _button; }

    static void Describe(TypeBuilder<SectionButton>& type);

private:
    Ref<TextLabel> _textComponent;
    Ref<Lib::Engine::Toggle> _button;
    Ref<Statistics::Client::ToggleSelectedStatEventBehaviour> _report;
};

// The book that explains the game: tabs for its sections, and a list of the chosen one's articles.
class ZarvikopediaPresenter final : public SceneBehaviour,
                                    public UI::Routing::IUIRouteView<Routes::MetaZarvikopediaRoute>
{
public:
    // Runs on each visit, while OnCreated does the lasting setup. Nothing is read from the route.
    void Init(const std::shared_ptr<Routes::MetaZarvikopediaRoute>& route) override;

    static void Describe(TypeBuilder<ZarvikopediaPresenter>& type);

private:
    void OnCreated() override;
    void OnDestroyed() override { _onDestroyUnsubscriber.UnsubscribeAll(); }

    void OnPlayTransition(bool isShown);
    void CloseSection();
    void OnSectionClick(int index, bool isOn);
    void PopulateCurrentSection();
    Fiber SelectFirstSection();
    Fiber RefillCells();
    void OnArticlesMoved();

    float _zarvikStartDistance = 6.9f; // where the haze begins meanwhile
    // Both colors are white by default, so the open tab stands out by its text only if the
    // described values differ.
    Lib::Engine::Color _activeSectionTextColor = Lib::Engine::Color::White();
    Lib::Engine::Color _inactiveSectionTextColor = Lib::Engine::Color::White();
    Ref<AnimatedShowing> _showAnimator;
    Ref<Lib::Engine::ToggleGroup> _toggleGroup;
    Ref<RectTransform> _scrollSections;
    Ref<UI::LoopScroll::LoopVerticalScrollRect> _scrollArticles;
    Ref<StartClassesPlayersView> _startClassesPlayersView; // the scene names it
    Ref<SectionButton> _textButtonBlueprint;

    std::shared_ptr<ArticleDataSource> _dataSource;
    // The handles let a new run replace the one still going.
    FiberHandle _refillCellsRoutine;
    FiberHandle _changeSectionRoutine;
    // In the order of the config's sections.
    std::vector<Ref<SectionButton>> _sectionButtons;
    // -1 while no section is open.
    int _currentSectionIndex = -1;
    // The scene's own value, meaningful only while _hazyScene is set.
    float _oldZarvikStartDistance = 0;
    Lib::Engine::SceneInstance* _hazyScene = nullptr; // whose haze stands further back now; it may be gone
    // Holds the listeners added in OnCreated until the screen is destroyed.
    Unsubscriber _onDestroyUnsubscriber;
};

}
