/*
 * Turns a whole number into a look: a row of elements filled up to a count, the bool result of a
 * comparison, the nodes of a matching item, or the sprite of a range. Each Init works from its
 * argument and the described fields alone, so the value shown before has no influence.
 */
#include "ui/views/int_views.h"

#include "engine/base/checked.h"

namespace Lib::Engine::UI::View
{

void FixedProgressBar::Init(const int& value)
{
    // With value 2 and four elements, indices 0 and 1 get true, 2 and 3 get false. Zero or less
    // gives false to all, and a value past the end gives true to all.
    for (int i = 0; auto& element : _progressBarElements)
        element.Init(i++ < value);
}

void FixedProgressBar::Describe(TypeBuilder<FixedProgressBar>& type)
{
    type.Define<SceneBehaviour>({FIELD(_progressBarElements)});
}

void IntToBoolViewSelector::Init(const int& value)
{
    switch (_operation)
    {
    case OperationEnum::Equals:
        return _boolView.Init(value == _referenceNum);
    case OperationEnum::GreaterThan:
        return _boolView.Init(value > _referenceNum);
    case OperationEnum::LessThan:
        return _boolView.Init(value < _referenceNum);
    }
    throw OutOfRangeError("The operation is unknown.", "_operation");
}

void Describe(EnumBuilder<IntToBoolViewSelector::OperationEnum>& values)
{
    values.Define({VALUE(Equals), VALUE(GreaterThan), VALUE(LessThan)});
}

void IntToBoolViewSelector::Describe(TypeBuilder<IntToBoolViewSelector>& type)
{
    type.Define<SceneBehaviour>({FIELD(_boolView), FIELD(_operation), FIELD(_referenceNum)});
}

void IntToSceneNodesActiveView::Init(const int& value)
{
    // All go off first, so a node listed in several items still ends up on if the chosen item has
    // it. Without a match all stay off.
    for (auto& item : _items)
        for (auto& node : item.SceneNodes)
            node->SetActive(false);

    if (auto chosen = std::ranges::find(_items, value, &Item::Value); chosen != _items.end())
        for (auto& node : chosen->SceneNodes)
            node->SetActive(true);
}

void IntToSceneNodesActiveView::Item::Describe(TypeBuilder<Item>& type)
{
    type.Define({FIELD(Value), FIELD(SceneNodes)});
}

void IntToSceneNodesActiveView::Describe(TypeBuilder<IntToSceneNodesActiveView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_items, .Required = true)});
}

void IntToImageSpriteSelectorView::Init(const int& value)
{
    std::size_t range = 0;
    // With first threshold 10 and sizes 5 and 5, the value 17 passes 10 and 15 but not 20, which
    // gives range 2. The value 25 passes all three and breaks out at range 3, before a third size
    // would be read. The 64-bit sum keeps large sizes from overflowing int.
    for (std::int64_t threshold = _firstThreshold; value >= threshold; threshold += _rangeSizes[range - 1])
        if (++range > _rangeSizes.size())
            break;
    // The range runs from 0 to the number of sizes plus one, so _sprites needs two more entries
    // than _rangeSizes.
    GetComponent().SetSprite(At(_sprites, range));
}

void IntToImageSpriteSelectorView::Describe(TypeBuilder<IntToImageSpriteSelectorView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_firstThreshold),
         FIELD(_rangeSizes, .Tooltip = "First Threshold + sizes form ranges of values. Example for empty list: (-∞;t), "
                                       "[t; +∞). For 2 elements: (-∞; t), [t; t+s1), [t+s1; t+s1+s2), [t+s1+s2; +∞)."),
         FIELD(_sprites)});
    type.Needs<Image>();
}

}
