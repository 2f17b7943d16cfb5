#pragma once

#include "client/battle/hud/a_view.h"
#include "client/battle/hud/hud_names.h"
#include "client/battle/hud/inventory_view_model.h"

namespace App::Client::Battle::Views
{

class InventoryViewItem final : public SceneBehaviour
{
public:
    void Init(Ref<Sprite> sprite, const Color& gradeColor);

    static void Describe(TypeBuilder<InventoryViewItem>& type);

private:
    Ref<Image> _icon;
    Ref<Image> _grade;
};

// The strip of what the fighter wears.
class InventoryView final : public AView<InventoryViewModel>
{
public:
    static void Describe(TypeBuilder<InventoryView>& type);

private:
    void DataReadyHandler() override;

    std::vector<Ref<InventoryViewItem>> _itemViews; // the last one is needed only with two weapons
};

}
