/*
 * Turns stat figures into rows on screen. A modifier is split into its non-zero figures and a list
 * of stats is put in order; each figure is then paired with its StatConfig and written into the
 * next free row. The lists keep a queue of unused rows over pooled nodes: ResetViews empties it
 * and gives the old nodes back, GetNextStatView takes from its front and spawns when it runs dry,
 * so a new filling has to begin with ResetViews. ItemStatsView can also fill a fixed set of rows
 * and blanks those left over.
 */
#include "screens/cards/stat_views.h"

#include "battle/foundation/model/meta_inventory_item.h"
#include "config/game_config/game_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/pooling/object_pool.h"
#include "screens/view_parts.h"
#include "ui/animated/progress_bars.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Configs::StatConfig;
using Configs::StatType;
using Configs::UpdatableStat;
using Logging::DebugLogger;
using Pooling::ObjectPool;
using Operation = StatConfig::ModifierOperation;

static std::string NameOf(StatType stat) { return TypePointer<StatType>->Enum->Find(std::to_underlying(stat))->Name; }

std::vector<ModifierPart> PartsOf(const Configs::StatsModifier& modifiers)
{
    std::vector<ModifierPart> parts;
    for (auto stat : Configs::StatsModifier::Modifiers)
    {
        const auto modifier = modifiers.GetStatModifier(stat);
        // One stat can give two parts, one or none: an absolute of 5 with a factor of 0 gives just
        // the absolute part. Both figures go through the same zero test.
        for (ModifierPart part : {ModifierPart{stat, modifier.Absolute, Operation::Absolute},
                                  ModifierPart{stat, modifier.Factor, Operation::Factor}})
            if (!Configs::AbsoluteModifier{part.Value}.IsZero())
                parts.push_back(part);
    }
    return parts;
}

const StatConfig* FindStatConfig(StatType stat)
{
    return Mechanic::Meta::CurrentConfig().Items->GetStatConfigByModifierType(stat);
}

// -- rows

void StatView::Init(const UpdatableStat& stat, const StatConfig& statConfig)
{
    // This picks the private overload that takes finished text. The bar is handled afterwards,
    // since that overload leaves it alone.
    Init(statConfig, statConfig.ToDisplayString(stat.GetValue()));
    ShowPart(_progressBar, true);
    if (_progressBar)
        _progressBar->Set(stat.GetFraction(), 1);
}

void StatView::Init(float value, const StatConfig& statConfig, Operation operation)
{
    // Only a gain gets a plus here; any other value keeps the text as the config formats it. The
    // bar isn't touched: a row from a list went through InitEmpty when it was spawned, so its bar
    // is already off.
    Init(statConfig, (value > 0 ? "+" : "") + statConfig.ModifierToDisplayString(value, operation));
}

void StatView::Init(const StatConfig& statConfig, std::string_view value)
{
    ShowFilled(true);
    if (_iconImage)
        _iconImage->SetSprite(statConfig.IconSprite);
    WriteKey(_nameText, GetLocalizationKey(statConfig));
    WriteKey(_descriptionText, statConfig.DescriptionKey());
    WriteValue(_valueText, value);
}

void StatView::InitEmpty()
{
    ShowFilled(false);
    ShowPart(_progressBar, false);
    // The label is hidden by now, but it is emptied too, so that no former figure stays in it.
    WriteValue(_valueText, "");
}

void StatView::ShowFilled(bool isFilled)
{
    for (auto& image : _bgImages)
        image->SetColor(isFilled ? _activeBgColor : _inactiveBgColor);
    ShowPart(_iconImage, isFilled);
    for (auto& label : {_nameText, _descriptionText, _valueText})
        ShowPart(label, isFilled);
    ShowPart(_emptyValueGo, !isFilled);
    if (_canvasGroup)
        _canvasGroup->SetAlpha(isFilled ? 1 : _canvasGroupInactiveAlpha);
}

std::string StatView::GetLocalizationKey(const StatConfig& config) const
{
    if (_nameDisplayType == StatDisplayType::Full)
        return config.NameKey;
    if (_nameDisplayType == StatDisplayType::Short)
        return config.ShortNameKey();
    // A value outside the enum is logged and still yields a key, so the row gets filled.
    DebugLogger::LogError(Format("Unknown stat display type: {0}", std::to_underlying(_nameDisplayType)));
    return "Unknown";
}

void DiffElementView::Init(float diffValue, const StatConfig& statConfig, Operation operation)
{
    // Without a label the row keeps the look it had, as this comes before the background is
    // coloured.
    if (!_statValue)
        return;
    Show(DiffViewState::Active);
    // The sign comes from the format alone, hence the absolute value: -0.2 is handed on as 0.2 and
    // set into _negativeFormat.
    WriteValue(_statValue, Format(diffValue > 0 ? _positiveFormat : _negativeFormat,
                                  statConfig.ModifierToDisplayString(std::abs(diffValue), operation)));
}

void DiffElementView::Show(DiffViewState state)
{
    // A state that has no colour in the map leaves the background as it is.
    if (auto* color = _viewStates.Find(state); color && _background)
        _background->SetColor(*color);
    ShowPart(_statValue, state == DiffViewState::Active);
}

// -- lists

void DiffListView::Init(const Configs::StatsModifier& modifiers)
{
    ResetViews();
    for (auto& part : PartsOf(modifiers))
        if (auto* config = ShownConfigOf(part.Stat))
            GetNextStatView().Init(part.Value, *config, part.Operation);
}

const StatConfig* DiffListView::ShownConfigOf(StatType stat)
{
    auto* config = FindStatConfig(stat);
    if (!config)
        DebugLogger::LogError(Format("There is no stat config for {0}", NameOf(stat)));
    return config && config->ShouldBeShown ? config : nullptr;
}

void DiffListView::ResetViews()
{
    // The queue refers to rows inside the nodes that are about to go back, so it is cleared first.
    UninitializedStatViews.clear();
    // The list is swapped for an empty one before any node is returned, so the count below starts
    // from zero. Nodes that no longer exist are skipped.
    for (auto& node : std::exchange(InstantiatedViews, {}))
        if (node)
            ObjectPool::ReturnOrDestroy(*node);
    while (std::ssize(InstantiatedViews) < MinInstantiatedViews)
        Spawn();
}

void DiffListView::Spawn()
{
    auto& node = ObjectPool::Take(_statViewsBlueprint, &Node());
    InstantiatedViews.push_back(&node);
    std::vector<IStatView*> rows;
    node.FindComponentsBelow(rows, true);
    for (auto* row : rows)
    {
        // A node from the pool may still show its former figures. Blanking each row at once also
        // means that rows nobody asks for stay empty: three figures in a template of two rows take
        // two nodes and leave the fourth row blank.
        row->InitEmpty();
        UninitializedStatViews.push_back(row);
    }
}

IStatView& DiffListView::GetNextStatView()
{
    if (UninitializedStatViews.empty())
        Spawn();
    // Still empty after a spawn means that the template holds no IStatView at all, and spawning
    // again wouldn't help.
    if (UninitializedStatViews.empty())
        throw InvalidOperationError("The template " + _statViewsBlueprint->Name() + " has no row for a stat.");
    auto& row = *UninitializedStatViews.front();
    UninitializedStatViews.pop_front();
    return row;
}

void StatListView::Init(const std::vector<UpdatableStat>& stats)
{
    ResetViews();
    const auto ordered = MainStatsFirst(stats);
    // The main stats are in front after sorting, so the first one that isn't main splits the list
    // in two. With no others it is the end, and the second span is empty.
    const auto others = std::ranges::find_if_not(ordered, &IsImportantStat);
    for (auto& stat : std::span(ordered.begin(), others))
        AddStat(stat);
    AddSeparator();
    // Only the others can be skipped for a default value; main stats are listed even then.
    for (auto& stat : std::span(others, ordered.end()))
        if (!SkipStatsWithDefaultValues || !StatValueIsEqualToDefault(stat))
            AddStat(stat);
}

std::vector<UpdatableStat> StatListView::MainStatsFirst(std::vector<UpdatableStat> stats)
{
    // The sort key is the position in MAIN_STATS. A stat that isn't found there gets the end
    // position, behind all main ones, and the stable sort keeps such stats in the order they came.
    std::ranges::stable_sort(stats, {}, [](auto& stat) { return std::ranges::find(MAIN_STATS, stat.Type()); });
    return stats;
}

bool StatListView::IsImportantStat(const UpdatableStat& stat) { return std::ranges::count(MAIN_STATS, stat.Type()); }

bool StatListView::StatValueIsEqualToDefault(const UpdatableStat& stat)
{
    const UpdatableStat plain(stat.Type(), Mechanic::Meta::CurrentConfig().PlayerConfig.Stats);
    // Floats are compared with a tolerance: 1.0005 against a default of 1 counts as equal, 1.002
    // does not.
    return std::abs(stat.GetValue() - plain.GetValue()) <= 0.001f;
}

void StatListView::AddStat(const UpdatableStat& stat)
{
    if (auto* config = ShownConfigOf(stat.Type()))
        GetNextStatView().Init(stat, *config);
}

void StatListView::AddSeparator()
{
    if (!_horizontalSeparator)
        return;
    // Rows left in the nodes above the line are given up and stay blank; otherwise the next stats
    // would land above it. Without a separator the others simply go on in those rows.
    UninitializedStatViews.clear();
    // Kept among the row nodes, the line is returned to the pool by the next ResetViews.
    InstantiatedViews.push_back(&ObjectPool::Take(_horizontalSeparator, &Node()));
}

// -- of one item

void ItemLevelIndicator::Init(int level)
{
    for (int index = 0; auto& lamp : _levelIcons)
    {
        // At level 3 the lamps with index 0, 1 and 2 are lit. A level above the number of lamps
        // lights them all.
        const bool isLit = index++ < level;
        lamp.Icon->SetColor(isLit ? _activeBgColor : _inactiveBgColor);
        lamp.LightGo->SetActive(isLit);
    }
    WriteText(_levelText, Format(_levelTextFormat, level));
    auto& label = _levelText->Node();
    // Index 3 puts the label behind three lit lamps when they share its parent. The clamp keeps a
    // high level within the children: level 9 among six gives 5.
    label.SetSiblingIndex(std::clamp(level, 0, label.Parent()->ChildCount() - 1));
}

void ItemStatsView::Init(const Mechanic::Inventory::Model::MetaInventoryItem& item)
{
    auto& stats = item.Config->GetStatsByLevel(item.Level);
    if (_statListView)
        _statListView->Init(stats);

    auto row = _statViews.begin();
    for (auto& part : PartsOf(stats))
    {
        // Parts beyond the last row are dropped without a log entry.
        if (row == _statViews.end())
            break;
        // The row advances only when a config is found, so a missing one leaves no gap. Unlike the
        // lists, this doesn't ask whether the stat should be shown.
        if (auto* config = FindStatConfig(part.Stat))
            (*row++)->Init(part.Value, *config, part.Operation);
        else
            DebugLogger::LogError(Name(),
                                  Format("Item {0} has non-zero stat modifier {1} which has no {2} configured.",
                                         item.Config->Name(), NameOf(part.Stat), "StatConfig"),
                                  item.Config);
    }
    for (; row != _statViews.end(); ++row)
        (*row)->InitEmpty();
}

// -- descriptions

void Describe(EnumBuilder<StatView::StatDisplayType>& values) { values.Define({VALUE(Short), VALUE(Full)}); }

void StatView::Describe(TypeBuilder<StatView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_bgImages, .Required = true), FIELD(_canvasGroup),
                                 FIELD(_canvasGroupInactiveAlpha), FIELD(_activeBgColor), FIELD(_inactiveBgColor),
                                 FIELD(_iconImage), FIELD(_valueText), FIELD(_nameText), FIELD(_descriptionText),
                                 FIELD(_progressBar), FIELD(_nameDisplayType), FIELD(_emptyValueGo)});
}

void Describe(EnumBuilder<DiffElementView::DiffViewState>& values) { values.Define({VALUE(Inactive), VALUE(Active)}); }

void DiffElementView::Describe(TypeBuilder<DiffElementView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_viewStates), FIELD(_background), FIELD(_statValue), FIELD(_positiveFormat), FIELD(_negativeFormat)});
}

void DiffListView::Describe(TypeBuilder<DiffListView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_statViewsBlueprint, .Required = true), FIELD(MinInstantiatedViews)});
}

void StatListView::Describe(TypeBuilder<StatListView>& type)
{
    // With DiffListView as the base, the template and the minimum count are not listed again.
    type.Define<DiffListView>({FIELD(_horizontalSeparator), FIELD(SkipStatsWithDefaultValues)});
}

void ItemLevelIndicator::IconInfo::Describe(TypeBuilder<IconInfo>& type)
{
    type.Define({FIELD(Icon, .Required = true), FIELD(LightGo, .Required = true)});
}

void ItemLevelIndicator::Describe(TypeBuilder<ItemLevelIndicator>& type)
{
    // The label is required because Init moves its node without a check.
    type.Define<SceneBehaviour>({FIELD(_activeBgColor), FIELD(_inactiveBgColor), FIELD(_levelIcons),
                                 FIELD(_levelText, .Required = true), FIELD(_levelTextFormat)});
}

void ItemStatsView::Describe(TypeBuilder<ItemStatsView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_statListView), FIELD(_statViews, .Required = true)});
}

}
