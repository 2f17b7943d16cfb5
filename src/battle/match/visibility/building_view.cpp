#include "battle/match/visibility/building_view.h"

#include "engine/base/engine_log.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene_search.h"
#include "engine_support/scene/scene_node_extension.h"

#include <algorithm>

namespace App::Client::Battle::Views::Buildings
{

using namespace Lib::Engine;

void BuildingView::OnPlayerEntered()
{
    if (_enterCounter++ == 0)
        HideRoof();
}

void BuildingView::OnPlayerExited()
{
    if (_enterCounter-- == 1)
        ShowRoof();
}

void BuildingView::EnableGeneratedTerrainMode()
{
    _generatedTerrainMode = true;
    Roof = Interior = nullptr;
    DoorRenderer = nullptr;
    SwitchStreamedParts();
}

void BuildingView::SetOpen(bool isOpen)
{
    _isOpen = isOpen;
    if (_generatedTerrainMode)
        return SwitchStreamedParts();

    if (Roof)
        Roof->SetActive(!isOpen);
    if (Interior)
        Interior->SetActive(isOpen);
    if (DoorRenderer)
        DoorRenderer->CastsShadows = !isOpen;
}

void BuildingView::SwitchStreamedParts()
{
    if (!_streamedObjects && !(_streamedObjects = FindFirst<IStreamedObjects>()))
        return;
    for (auto& link : RoofLinks)
        _streamedObjects->SetActive(link, !_isOpen);
    for (auto& link : InteriorLinks)
        _streamedObjects->SetActive(link, _isOpen);
    for (auto& link : DoorLinks)
        _streamedObjects->SetCastsShadows(link, !_isOpen);
}

void BuildingView::Reset()
{
    for (auto& child : Node().Children())
        if (EqualsIgnoringCase(child->Name(), "roof"))
            Roof = child.get();
        else if (EqualsIgnoringCase(child->Name(), "interior"))
            Interior = child.get();
        else if (EqualsIgnoringCase(child->Name(), "door"))
            DoorRenderer = child->FindComponent<MeshRenderer>();

    std::vector<RoofCollider*> colliders;
    Node().FindComponentsBelow(colliders);
    RoofColliders.assign(colliders.begin(), colliders.end());
}

void BuildingView::CheckAllInsidesColliders()
{
    for (auto* building : FindAllComponents<BuildingView>(false))
        if (building->InsidesColliders.empty())
            EngineLog::Error("{0} doesn't have InsidesColliders.", GetFullName(building->Node()));
}

std::vector<BuildingView*> BuildingView::GetAllBuildingsWithPersistentOrder()
{
    auto buildings = FindAllComponents<BuildingView>(false);
    std::ranges::stable_sort(buildings, {}, [](const BuildingView* building) {
        Vector3 position = building->GetTransform().Position();
        return std::pair(position.x, position.z);
    });
    buildings.insert(buildings.begin(), nullptr);
    return buildings;
}

void RoofCollider::Describe(TypeBuilder<RoofCollider>& type) { type.Define<Component>({}); }
void BuildingViewId::Describe(TypeBuilder<BuildingViewId>& type) { type.Define<Component>({FIELD(Id)}); }

void StreamingObjectLink::Describe(TypeBuilder<StreamingObjectLink>& type)
{
    type.Define({FIELD(Link), FIELD(HasValue)});
}

void BuildingView::Describe(TypeBuilder<BuildingView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(Roof),
        FIELD(Interior),
        FIELD(DoorRenderer),
        FIELD(RoofColliders, .Former = "colliders"),
        FIELD(InsidesColliders),
        FIELD(_generatedTerrainMode),
        FIELD(RoofLinks),
        FIELD(InteriorLinks),
        FIELD(DoorLinks),
    });
}

}
