/*
 * Runs the encyclopedia screen. OnCreated makes the data source and one tab for each section;
 * Init, on each visit, closes the old section and has the first one selected at the end of the
 * frame. A tab turned on leads through OnSectionClick and PopulateCurrentSection to RefillCells,
 * which grows the list frame by frame. As the list moves, OnArticlesMoved picks the armor article
 * that shows the figures. The scene's haze start is changed for the visit and restored when the
 * screen hides.
 */
#include "screens/social/encyclopedia/zarvikopedia_presenter.h"

#include "app/client/client_app.h"
#include "config/game_config/game_config.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/waits.h"
#include "engine/scene/scene_instance.h"
#include "engine/scene/scene_settings.h"
#include "engine/scene/scenes.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/text_label.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/scene/scene_behaviour_extensions.h"
#include "screens/meta_access.h"
#include "screens/social/encyclopedia/article_views.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/stat_event_behaviours.h"
#include "ui/animated/animated_showing.h"
#include "ui/effects/rect_transform_extension.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Statistics::Client::ScreenNames;
using Self = ZarvikopediaPresenter;

// of the view's height: how far from its middle an article may be and still show the figures
static constexpr float PreviewPercent = 45;

ArticleDataSource::ArticleDataSource(const Configs::ZarvikopediaConfig& config, Ref<StartClassesPlayersView> preview)
    : _config(config),
      _startClassesPlayersView(preview)
{
    // Makes the section pointer valid from the start. A config without sections throws here, in
    // at().
    SetCurrentSection(0);
}

void ArticleDataSource::SetCurrentSection(int index)
{
    _currentSectionConfig = _config.Sections.at(static_cast<std::size_t>(index)).get();
    // Only armor articles share the figures. The answer is kept because OnArticlesMoved asks at
    // each movement of the list.
    _isArticleDependedOnScroll = dynamic_cast<const Configs::ArmorSectionConfig*>(_currentSectionConfig);
}

void ArticleDataSource::ProvideData(SceneNode& cell, int index)
{
    InitArticle(*_currentSectionConfig, index, cell, *_startClassesPlayersView);
}

void SectionButton::Init(const Configs::ASectionConfig& section, Ref<ToggleGroup> group)
{
    Node().SetName(section.ScreenName);
    WriteKey(_textComponent, section.TitleKey);
    // The same name that PopulateCurrentSection gives to ScreenOpen, so both reports name the
    // section alike.
    _report->ButtonId = section.ScreenName;
    _button->SetGroup(group);
}

void SectionButton::SetTextColor(const Color& color) { _textComponent->SetColor(color); }

// -- the screen

void ZarvikopediaPresenter::Init(const std::shared_ptr<Routes::MetaZarvikopediaRoute>&)
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::ZARVIKOPEDIA);
    // Undoes the switching off in OnPlayTransition.
    _startClassesPlayersView->Node().SetActive(true);
    _startClassesPlayersView->ClearPlayerModels();

    // If the scene is still set, the haze has not been put back since the last visit. Saving again
    // would store our own distance, say 6.9, as the old one and lose the scene's value.
    if (!_hazyScene)
    {
        _hazyScene = ActiveScene();
        _oldZarvikStartDistance = std::exchange(_hazyScene->Settings().HazeStart, _zarvikStartDistance);
    }

    // not when it was shown: it may have been fading out from the visit before
    CloseSection();
    RestartFiber(*this, _changeSectionRoutine, SelectFirstSection());
}

void ZarvikopediaPresenter::OnCreated()
{
    auto& config = *CurrentConfig().ZarvikopediaConfig;
    auto& until = _onDestroyUnsubscriber;
    AddListenerWith(_showAnimator->OnPlayTransition, {this, &Self::OnPlayTransition}, until);
    AddListenerWith(_scrollArticles->OnValueChanged, [this](Vector2) { OnArticlesMoved(); }, until);

    _dataSource = std::make_shared<ArticleDataSource>(config, _startClassesPlayersView);
    _scrollArticles->SetDataSource(_dataSource);

    for (int index = 0; auto& section : config.Sections)
    {
        auto& button = Pooling::ObjectPool::Take(_textButtonBlueprint, &_scrollSections->Node());
        button.Init(*section, _toggleGroup);
        button.SetTextColor(_inactiveSectionTextColor);
        // The index is captured by value, as the loop goes on counting and the listener outlives
        // it.
        AddListenerWith(
            button.Button()->OnValueChanged(), [this, index](bool isOn) { OnSectionClick(index, isOn); }, until);
        // A tab's place in this vector equals its section's index; OnSectionClick relies on that.
        _sectionButtons.emplace_back(&button);
        ++index;
    }
}

Fiber ZarvikopediaPresenter::SelectFirstSection()
{
    co_await EndOfFrame();
    // Goes through the toggle, so the tab and the list change by the same path as after a tap.
    _sectionButtons.front()->Button()->SetValue(true);
}

void ZarvikopediaPresenter::OnPlayTransition(bool isShown)
{
    if (isShown)
        return;
    // Compared with the active scene before use, because the remembered one may be gone. The
    // pointer is cleared either way, so the next Init saves the distance afresh.
    if (auto* scene = std::exchange(_hazyScene, nullptr); scene && scene == ActiveScene())
        scene->Settings().HazeStart = _oldZarvikStartDistance;
    _startClassesPlayersView->Node().SetActive(false);
}

// The next visit begins with the first section, whichever was open.
void ZarvikopediaPresenter::CloseSection()
{
    // The group must accept having no toggle on while the tabs are cleared; afterwards one has to
    // stay on again.
    _toggleGroup->AllowsNone = true;
    for (auto& button : _sectionButtons)
        button->Button()->SetValue(false);
    _toggleGroup->AllowsNone = false;
    // Matches no section, so the first tab counts as a change even if it was the open one before.
    _currentSectionIndex = -1;
}

void ZarvikopediaPresenter::OnSectionClick(int index, bool isOn)
{
    auto& button = *_sectionButtons[static_cast<std::size_t>(index)];
    // The tab turned off only changes its color; the one turned on loads the list.
    if (!isOn)
        return button.SetTextColor(_inactiveSectionTextColor);
    if (index == _currentSectionIndex)
        return;
    _currentSectionIndex = index;
    button.SetTextColor(_activeSectionTextColor);
    // The cells were made from the old section's blueprint and lack the view that the new section
    // looks for, so they go before the list is filled again.
    _scrollArticles->ClearCells();
    PopulateCurrentSection();
}

void ZarvikopediaPresenter::PopulateCurrentSection()
{
    _dataSource->SetCurrentSection(_currentSectionIndex);
    auto& section = _dataSource->CurrentSectionConfig();
    _scrollArticles->Blueprint = section.ArticleBlueprint;
    ClientApp::Instance().ClientStatistics().ScreenOpen(section.ScreenName);
    // Restarted so that a filling still under way for the former section does not go on setting
    // the count.
    RestartFiber(*this, _refillCellsRoutine, RefillCells());
}

// one more article in each frame
Fiber ZarvikopediaPresenter::RefillCells()
{
    // Three articles give counts of 1, 2 and 3 over three frames. With none, the loop is skipped.
    const int articles = _dataSource->CurrentSectionConfig().ArticleCount();
    for (int count = 1; count <= articles; ++count)
    {
        _scrollArticles->TotalCount = count;
        _scrollArticles->RefillCells();
        co_await EndOfFrame();
    }
    // Setting up a cell clears its wish for the figures, so the choice is made once more after the
    // last refill, even if nobody scrolls.
    OnArticlesMoved();
}

// The figures are seen in one place only, so of two articles near the middle the nearer one has them.
void ZarvikopediaPresenter::OnArticlesMoved()
{
    if (!_dataSource->IsArticleDependedOnScroll())
        return;

    auto& view = _scrollArticles->Viewport();
    const auto area = view.LocalRect();
    const float middle = area.Y + area.Height / 2;

    Ref<ArmorArticleView> nearest;
    float nearestPercent = PreviewPercent;
    std::vector<ArmorArticleView*> articles;
    _scrollArticles->Content()->Node().FindComponentsBelow(articles);
    for (auto* article : articles)
    {
        // Article and middle must be in the same coordinates, those of the viewport.
        const auto bounds = UI::RectTransformExtension::TransformBoundsTo(RectOf(*article), view);
        // In a view 600 high, a center 120 away from the middle gives 20 percent and qualifies;
        // one 270 away gives 45 and does not.
        const float percent = std::abs(middle - bounds.Center.y) * 100 / area.Height;
        // The limit starts at PreviewPercent and shrinks with each nearer article. At equal
        // distance the first one found wins.
        if (percent >= nearestPercent)
            continue;
        nearest = article;
        nearestPercent = percent;
    }
    // The others are told too, so the former holder gives the figures up. If none is near enough,
    // nearest is null and all get false.
    for (auto* article : articles)
        article->SetIsPreviewModels(nearest == article);
}

void SectionButton::Describe(TypeBuilder<SectionButton>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_textComponent, .Required = true), FIELD(_button, .Required = true), FIELD(_report, .Required = true)});
}

void ZarvikopediaPresenter::Describe(TypeBuilder<ZarvikopediaPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_zarvikStartDistance),
        FIELD(_activeSectionTextColor),
        FIELD(_inactiveSectionTextColor),
        FIELD(_showAnimator, .Required = true),
        FIELD(_toggleGroup, .Required = true),
        FIELD(_scrollSections, .Required = true),
        FIELD(_scrollArticles, .Required = true),
        FIELD(_startClassesPlayersView),
        FIELD(_textButtonBlueprint, .Json = "textButtonBlueprint", .Required = true),
    });
}

}
