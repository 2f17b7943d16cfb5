#pragma once

#include "ui/lists/dynamic_list_initializers.h"
#include "ui/views/initializable_ref.h"

namespace Lib::Engine::UI::View
{

// A list with one pooled view for each record, for files. The first Init decides the type of its records.
class DynamicListView final : public SceneBehaviour, public Pooling::ITearDown
{
public:
    // Records of another type are an error entry, and change nothing.
    template <class T>
    void Init(const std::vector<T>& data)
    {
        using Initializer = Collections::DynamicElementListInitializer<T>;
        if (!_initializer)
            _initializer = std::make_shared<Initializer>(Content(), _blueprint, _useExistingViews);

        auto* initializer = dynamic_cast<Initializer*>(_initializer.get());
        if (!initializer)
            return ReportOtherType();
        const auto count = static_cast<int>(data.size());
        initializer->Init(data);
        _countView.Init(count);
    }

    void TearDown() override;

    static void Describe(TypeBuilder<DynamicListView>& type);

private:
    SceneNode& Content() const { return _contentTransform ? _contentTransform->Node() : Node(); }
    void ReportOtherType() const;

    Ref<SceneNode> _blueprint;
    bool _useExistingViews = false;
    IntInitializableRef _countView;
    Ref<Transform> _contentTransform; // without one, its own node is the views' parent

    std::shared_ptr<IClearable> _initializer;
};

}
