#pragma once

#include "engine/ui/graphics/image.h"
#include "ui/views/a_single_component_view.h"
#include "ui/views/initializable_ref.h"

// Binders that choose by a whole number.

namespace Lib::Engine::UI::View
{

// Of a row of elements, the first so many are on.
class FixedProgressBar final : public SceneBehaviour, public IInitializable<int>
{
public:
    void Init(const int& value) override;

    static void Describe(TypeBuilder<FixedProgressBar>& type);

private:
    std::vector<BoolInitializableRef> _progressBarElements;
};

class IntToBoolViewSelector final : public SceneBehaviour, public IInitializable<int>
{
public:
    enum class OperationEnum
    {
        Equals = 0,
        GreaterThan = 1,
        LessThan = 2
    };

    void Init(const int& value) override;

    static void Describe(TypeBuilder<IntToBoolViewSelector>& type);

private:
    BoolInitializableRef _boolView;
    OperationEnum _operation = OperationEnum::Equals;
    int _referenceNum = 0;
};

void Describe(EnumBuilder<IntToBoolViewSelector::OperationEnum>& values);

// Only the nodes of the first item with that value are active.
class IntToSceneNodesActiveView final : public SceneBehaviour, public IInitializable<int>
{
public:
    struct Item
    {
        int Value = 0;
        std::vector<Ref<SceneNode>> SceneNodes;

        static void Describe(TypeBuilder<Item>& type);
    };

    void Init(const int& value) override;

    static void Describe(TypeBuilder<IntToSceneNodesActiveView>& type);

private:
    std::vector<Item> _items;
};

// Shows the sprite of the range that the value is in.
class IntToImageSpriteSelectorView final : public ASingleComponentView<Image>, public IInitializable<int>
{
public:
    void Init(const int& value) override;

    const std::vector<int>& RangeSizes() const { return _rangeSizes; }
    const std::vector<Ref<Sprite>>& Sprites() const { return _sprites; }

    static void Describe(TypeBuilder<IntToImageSpriteSelectorView>& type);

private:
    int _firstThreshold = 0;
    std::vector<int> _rangeSizes;
    std::vector<Ref<Sprite>> _sprites{nullptr, nullptr};
};

}
