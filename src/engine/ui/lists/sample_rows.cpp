/*
 * Makes rows that remember their two labels, and writes a text and a number into them whenever a
 * row gets an item. The labels are looked up once per row, and recycled rows keep them.
 */
#include "engine/ui/lists/sample_rows.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/text_label.h"

namespace Lib::Engine
{
namespace
{

struct SampleRow final : ItemViewsHolder
{
    Ref<TextLabel> Text;
    Ref<TextLabel> Number;

    void CollectViews() override
    {
        std::vector<TextLabel*> labels;
        Root().Node().FindComponentsBelow(labels, true);
        for (auto* label : labels)
        {
            // A label that the template lacks leaves its reference empty, and the update skips it.
            if (label->Name() == "Text")
                Text = label;
            if (label->Name() == "Number")
                Number = label;
        }
    }
};

}

std::unique_ptr<ItemViewsHolder> SampleRows::CreateViewsHolder(int index) { return MakeHolder<SampleRow>(index); }

void SampleRows::UpdateViewsHolder(ItemViewsHolder& holder)
{
    // The cast holds because CreateViewsHolder makes no other holder.
    auto& row = static_cast<SampleRow&>(holder);
    // With 3 texts the item 4 gets text 1 and the number 5.
    if (row.Text && !Texts.empty())
        row.Text->SetCaption(Texts[row.ItemIndex() % Texts.size()]);
    if (row.Number)
        row.Number->SetCaption(std::to_string(row.ItemIndex() + 1));
}

void SampleRows::Describe(TypeBuilder<SampleRows>& type)
{
    type.Define<ListAdapter>({
        FIELD(Count, .Json = "count"),
        FIELD(Texts, .Json = "texts"),
    });
}

}
