#pragma once

#include "engine/ui/lists/list_adapter.h"

#include <string>
#include <vector>

namespace Lib::Engine
{

// Fills a list for screens that have no code. In each row the label "Text" gets the next of the texts, and the label
// "Number" the row's number from 1.
class SampleRows final : public ListAdapter
{
public:
    int Count = 0;
    std::vector<std::string> Texts;

    static void Describe(TypeBuilder<SampleRows>& type);

private:
    void OnStarted() override { ResetItems(Count); }
    std::unique_ptr<ItemViewsHolder> CreateViewsHolder(int index) override;
    void UpdateViewsHolder(ItemViewsHolder& holder) override;
};

}
