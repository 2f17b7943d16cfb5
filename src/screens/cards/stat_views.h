#pragma once

#include "config/stats/stat_config.h"
#include "config/stats/stats_modifier.h"
#include "config/stats/updatable_stats.h"
#include "engine/base/color.h"
#include "engine/base/ordered_map.h"
#include "engine_support/pooling/poolable_object.h"
#include "meta/names.h"
#include "screens/names.h"

#include <array>
#include <deque>
#include <span>

namespace Lib::Engine::UI
{
class BasicProgressBar;
}

// Rows of stats, and lists of them. All can be filled before they have ever been active.

namespace App::Client::Meta::Views
{

namespace Configs = Mechanic::Meta::Configs;

// One figure of a modifier.
struct ModifierPart
{
    Configs::StatType Stat;
    float Value;
    Configs::StatConfig::ModifierOperation Operation;
};

// Those that are not zero; of one stat the absolute part first.
std::vector<ModifierPart> PartsOf(const Configs::StatsModifier& modifiers);

// none for a stat that screens know nothing of
const Configs::StatConfig* FindStatConfig(Configs::StatType stat);

class IStatView
{
public:
    virtual void Init(const Configs::UpdatableStat& stat, const Configs::StatConfig& statConfig) = 0;
    virtual void Init(float diffValue, const Configs::StatConfig& statConfig,
                      Configs::StatConfig::ModifierOperation operation) = 0;
    virtual void InitEmpty() = 0;

protected:
    ~IStatView() = default;
};

// The row that most lists use. Every part may be left out.
class StatView final : public SceneBehaviour, public IStatView
{
public:
    enum class StatDisplayType
    {
        Short = 0,
        Full = 1
    };

    void Init(const Configs::UpdatableStat& stat, const Configs::StatConfig& statConfig) override;
    void Init(float value, const Configs::StatConfig& statConfig,
              Configs::StatConfig::ModifierOperation operation) override;
    void InitEmpty() override;

    static void Describe(TypeBuilder<StatView>& type);

private:
    void Init(const Configs::StatConfig& statConfig, std::string_view value);
    void ShowFilled(bool isFilled);
    std::string GetLocalizationKey(const Configs::StatConfig& config) const;

    std::vector<Ref<Image>> _bgImages;
    Ref<CanvasGroup> _canvasGroup;
    float _canvasGroupInactiveAlpha = 0.1f;
    Lib::Engine::Color _activeBgColor = Lib::Engine::Color::White();
    Lib::Engine::Color _inactiveBgColor = Lib::Engine::Color::White();
    Ref<Image> _iconImage;
    Ref<TextLabel> _valueText;
    Ref<TextLabel> _nameText;
    Ref<TextLabel> _descriptionText;
    Ref<UI::BasicProgressBar> _progressBar;
    StatDisplayType _nameDisplayType = StatDisplayType::Short;
    Ref<SceneNode> _emptyValueGo;
};
void Describe(Lib::Engine::EnumBuilder<StatView::StatDisplayType>& values);

// A gain or a loss, with its sign.
class DiffElementView final : public SceneBehaviour, public IStatView
{
public:
    enum class DiffViewState
    {
        Inactive = 0,
        Active = 1
    };

    void Init(const Configs::UpdatableStat&, const Configs::StatConfig&) override {}
    void Init(float diffValue, const Configs::StatConfig& statConfig,
              Configs::StatConfig::ModifierOperation operation) override;
    void InitEmpty() override { Show(DiffViewState::Inactive); }

    static void Describe(TypeBuilder<DiffElementView>& type);

private:
    void Show(DiffViewState state);

    Lib::Engine::Map<DiffViewState, Lib::Engine::Color> _viewStates;
    Ref<Image> _background;
    Ref<TextLabel> _statValue;
    std::string _positiveFormat = "+{0}";
    std::string _negativeFormat = "-{0}";
};
void Describe(Lib::Engine::EnumBuilder<DiffElementView::DiffViewState>& values);

// A pooled row for each figure of a modifier. The template may hold several rows.
class DiffListView : public SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    int MinInstantiatedViews = 0;

    void Init(const Configs::StatsModifier& modifiers);
    void SetInactive() { ResetViews(); }

    // its rows go back to their pool with it
    void TearDown() override { InstantiatedViews.clear(); }

    static void Describe(TypeBuilder<DiffListView>& type);

protected:
    void ResetViews();
    IStatView& GetNextStatView();

    // none, with an error entry, for a stat without a config; none for one that isn't shown
    static const Configs::StatConfig* ShownConfigOf(Configs::StatType stat);

    std::vector<Ref<SceneNode>> InstantiatedViews;
    std::deque<Ref<IStatView>> UninitializedStatViews;

private:
    void Spawn();

    Ref<SceneNode> _statViewsBlueprint;
};

// A fighter's stats: the main ones, a line, the others.
class StatListView final : public DiffListView
{
public:
    static constexpr std::array MAIN_STATS = {
        Configs::StatType::HealthMax,    Configs::StatType::Attack,   Configs::StatType::Soak,
        Configs::StatType::AttackWeapon, Configs::StatType::SpeedMax, Configs::StatType::CriticalChance,
    };

    bool SkipStatsWithDefaultValues = false;

    using DiffListView::Init;
    void Init(const std::vector<Configs::UpdatableStat>& stats);

    static bool IsImportantStat(const Configs::UpdatableStat& stat);
    static bool StatValueIsEqualToDefault(const Configs::UpdatableStat& stat);

    // the main ones in their order, then the others as they came
    static std::vector<Configs::UpdatableStat> MainStatsFirst(std::vector<Configs::UpdatableStat> stats);

    static void Describe(TypeBuilder<StatListView>& type);

private:
    void AddStat(const Configs::UpdatableStat& stat);
    void AddSeparator();

    Ref<SceneNode> _horizontalSeparator;
};

// A lamp for each level.
class ItemLevelIndicator final : public SceneBehaviour
{
public:
    struct IconInfo
    {
        Ref<Image> Icon;
        Ref<SceneNode> LightGo;

        static void Describe(TypeBuilder<IconInfo>& type);
    };

    void Init(int level);

    static void Describe(TypeBuilder<ItemLevelIndicator>& type);

private:
    Lib::Engine::Color _activeBgColor = Lib::Engine::Color::White();
    Lib::Engine::Color _inactiveBgColor = Lib::Engine::Color::White();
    std::vector<IconInfo> _levelIcons;
    Ref<TextLabel> _levelText; // among the lamps, it stands behind the last one that is lit
    std::string _levelTextFormat = "{0}";
};

// What an item gives at its level, as far as the rows reach.
class ItemStatsView final : public SceneBehaviour
{
public:
    void Init(const Mechanic::Inventory::Model::MetaInventoryItem& item);

    static void Describe(TypeBuilder<ItemStatsView>& type);

private:
    Ref<StatListView> _statListView;
    std::vector<Ref<StatView>> _statViews;
};

}
