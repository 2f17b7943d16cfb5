/*
 * Joins equipment models to a character and takes apart again what they spread over it. Attach
 * notes the target and sets the layer, then leaves the rest to DoAttach of the concrete class.
 * Skinned models go under the mannequin's node and have their renderer's bones replaced by the
 * character's, found by paths taken from the template; wings and weapons hang on points of the
 * mannequin. A body also listens for heads, which decide whether its collar shows. Much of this
 * reads Target, so Attach has to come before colouring a collar, hand goals or Detach.
 */
#include "client/presentation/equipment/attachment_components.h"

#include "client/presentation/equipment/attachment_points.h"
#include "client/presentation/equipment/mannequin.h"
#include "config/items/item_color_config.h"
#include "core/logging/debug_logger.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/describe/type_builder.h"
#include "engine/particles/particle_system.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/scene/scene_node_extension.h"

using namespace Lib::Engine;
using Lib::Engine::Logging::DebugLogger;
using Lib::Engine::Pooling::ObjectPool;

namespace App::Client::Battle::Views::Equipment::Attachment
{

namespace
{

// The point must exist. Position and rotation are reset so the model sits exactly on it; its scale
// is not touched.
void Hang(SceneNode& node, Ref<Transform> point)
{
    node.SetParent(&point->Node(), false);
    node.GetTransform().SetLocalPosition({0, 0, 0});
    node.GetTransform().SetLocalRotation({1, 0, 0, 0});
}

// none, with an error entry, where the path doesn't apply
SceneNode* Follow(const TransformPath& path, SceneNode& root)
{
    // Turns the exception into null, so that one missing bone doesn't keep the caller from binding
    // the others.
    try
    {
        return &path.Traverse(root);
    }
    catch (const TransformPath::InapplicablePathForRoot& error)
    {
        DebugLogger::LogError(error.what());
        return nullptr;
    }
}

}

void AAttachment::Attach(Mannequin& target)
{
    // Set before DoAttach, because binding bones and logging a mismatch read it.
    Target = &target;
    // Done before DoAttach, while a weapon's second part, which Detach puts back below this node,
    // can still be reached from here.
    SetLayerRecursively(Node(), target.Node().Layer(), [](auto& node) { return !HasComponent<ParticleSystem>(node); });
    DoAttach(target);
}

const SkinnedMeshAttachment::ColorConfig* SkinnedMeshAttachment::ItemColorConfig() const
{
    return _lastColorConfig.Get();
}

void SkinnedMeshAttachment::SetItemColorConfig(const ColorConfig* config)
{
    // Kept even if there is no renderer to colour: a body passes it on to a collar that is shown
    // later.
    _lastColorConfig = config;
    auto renderer = Node().FindComponentBelow<SkinnedMeshRenderer>(true);
    if (!config || !renderer)
        return;

    // Starts from the renderer's present block, so properties other than these four colours
    // survive.
    auto block = renderer->Block();
    block.SetColor(ShaderPropertyId("_DyeR"), config->PrimaryColor);
    block.SetColor(ShaderPropertyId("_DyeG"), config->SecondaryColor);
    block.SetColor(ShaderPropertyId("_DyeB"), config->TertiaryColor);
    block.SetColor(ShaderPropertyId("_EmissionColor"), config->EmissiveColor);
    renderer->SetBlock(block);
}

// Templates find them when they are read, so no model's text can hold stale ones.
void SkinnedMeshAttachment::UpdateTransformPaths()
{
    auto renderer = Node().FindComponentBelow<SkinnedMeshRenderer>(true);
    // Fills an empty list only. Once the model is bound, the renderer's bones are the character's
    // and no longer tell where the template had them.
    if (!_bonePaths.empty() || !renderer || !renderer->RootBone)
        return;
    auto& rootBone = renderer->RootBone->Node();
    // Two stages: from the model to the root bone, then from the root bone to each bone. On a
    // character only the first depends on where its skeleton hangs.
    _rootBonePath = {Node(), rootBone};
    for (auto bone : renderer->Bones)
        _bonePaths.emplace_back(rootBone, bone->Node());
}

// Ask before binding: Bind replaces the renderer's bones, whose names are compared here. A path
// that doesn't apply means false and isn't logged.
bool SkinnedMeshAttachment::Fits(SceneNode& character) const
{
    auto renderer = Node().FindComponentBelow<SkinnedMeshRenderer>(true);
    if (!renderer || renderer->Bones.size() != _bonePaths.size())
        return false;
    try
    {
        auto& rootBone = _rootBonePath.Traverse(character);
        for (std::size_t i = 0; i < _bonePaths.size(); ++i)
            if (_bonePaths[i].Traverse(rootBone).Name() != renderer->Bones[i]->Name())
                return false;
        return true;
    }
    catch (const TransformPath::InapplicablePathForRoot&)
    {
        return false;
    }
}

// The type of point picks the node expected to be the root bone; its name serves only for the log.
template <class TPoint>
void SkinnedMeshAttachment::Bind(Mannequin& target)
{
    Node().SetParent(&target.Node(), false);
    UpdateBones(target.Node().FindComponentBelow<TPoint>(true).Get(), TypeOf<TPoint>().Name);
}

void SkinnedMeshAttachment::UpdateBones(const AttachmentPoint* point, const std::string& pointType)
{
    // A missing point is logged but doesn't end the binding, as the path alone may still lead to
    // the root bone.
    if (!point)
        DebugLogger::LogError(Format("Not found attachment point {0} on {1}", pointType, Target->Name()));
    auto* rootBone = FindRootBone(point ? &point->Node() : nullptr);

    auto& renderer = *Node().FindComponentBelow<SkinnedMeshRenderer>(true);
    renderer.RootBone = rootBone ? &rootBone->GetTransform() : nullptr;
    // The list keeps its full length and order, since the mesh refers to bones by index. A bone
    // not found stays null in its place; without a root bone all of them do.
    renderer.Bones.assign(_bonePaths.size(), nullptr);
    for (std::size_t i = 0; rootBone && i < _bonePaths.size(); ++i)
        if (auto* bone = Follow(_bonePaths[i], *rootBone))
            renderer.Bones[i] = &bone->GetTransform();
        else
            LogMismatch("bone structure");
}

// The path decides and the attachment point is the check: if they differ, the node on the path is
// used and the mismatch logged. The point's node steps in only where the path fails, and may
// itself be null.
SceneNode* SkinnedMeshAttachment::FindRootBone(SceneNode* expected) const
{
    auto* found = Follow(_rootBonePath, Target->Node());
    if (!found)
        DebugLogger::LogError("Can't find the root bone for attachment {name}!");
    else if (found != expected)
        LogMismatch("root bone");
    return found ? found : expected;
}

void SkinnedMeshAttachment::LogMismatch(const char* what) const
{
    DebugLogger::LogError(Format("Probably you should <b>reexport</b> the character. The {0} of attachment {1} doesn't "
                                 "match bone structure of the character {2}",
                                 what, Name(), Target->Name()));
}

// Unlike the other attachments it doesn't report to the mannequin; ShowCollar does that with Wear.
void CollarAttachment::DoAttach(Mannequin& target) { Bind<CollarAttachmentPoint>(target); }

void HeadAttachment::DoAttach(Mannequin& target)
{
    Bind<HeadAttachmentPoint>(target);
    target.OnAttached(*this);
}

void LegsAttachment::DoAttach(Mannequin& target)
{
    Bind<LegsAttachmentPoint>(target);
    target.OnAttached(*this);
}

void BodyAttachment::DoAttach(Mannequin& target)
{
    Bind<BodyAttachmentPoint>(target);
    target.OnAttached(*this);
    // A head may have been put on before the body, so it is handled here by hand; later ones come
    // through the event. Without any head the collar stays hidden.
    if (auto* head = target.GetAttachment(ItemSlot::Head))
        OnAttachedToMannequinEvent(*head);
    target.OnAttachedEvent.Add({this, &BodyAttachment::OnAttachedToMannequinEvent});
}

void BodyAttachment::Detach(Mannequin& target)
{
    // The pair must be the one that was added. Left in place, it would let a head call a body that
    // is no longer worn.
    target.OnAttachedEvent.Remove({this, &BodyAttachment::OnAttachedToMannequinEvent});
    HideCollar();
}

void BodyAttachment::SetItemColorConfig(const ColorConfig* config)
{
    SkinnedMeshAttachment::SetItemColorConfig(config);
    // A collar already showing is coloured along with the body; one shown later gets the stored
    // config in ShowCollar.
    if (_collarInstance)
        _collarInstance->SetItemColorConfig(config);
}

SceneNode* BodyAttachment::AdditionalRoot() const { return _collarInstance ? &_collarInstance->Node() : nullptr; }

void BodyAttachment::OnAttachedToMannequinEvent(AAttachment& attachment)
{
    // Other attachments are ignored. A change of head may show or hide the collar, and both calls
    // do nothing if it is already so.
    if (auto* head = PartOf<HeadAttachment>(attachment))
        head->HideCollar ? HideCollar() : ShowCollar();
}

void BodyAttachment::ShowCollar()
{
    if (!Collar || _collarInstance)
        return;
    auto& collar = ObjectPool::Take(Collar, &Target->Node());
    _collarInstance = &collar;
    // Attach comes first, as it gives the collar its own Target and bones.
    collar.Attach(*Target);
    collar.SetItemColorConfig(ItemColorConfig());
    Target->Wear(collar.Node());
}

void BodyAttachment::HideCollar()
{
    // The field is emptied first, so AdditionalRoot no longer names the collar while it is taken
    // off, and a second call finds nothing to do.
    auto* collar = std::exchange(_collarInstance, nullptr).Get();
    if (!collar)
        return;
    Target->StopWearing(collar->Node());
    ObjectPool::ReturnOrDestroy(collar->Node());
}

void WingsAttachment::DoAttach(Mannequin& target)
{
    Hang(Node(), target.WingsPoint);
    target.OnAttached(*this);
}

void WeaponAttachment::DoAttach(Mannequin& target)
{
    // Null for a one-handed weapon, which makes OnAnimatorIk do nothing.
    _secondGrip = TwoHandedWeapon ? FindChildWithName(Node(), "Secondary") : nullptr;
    if (SecondaryHandView)
        Hang(SecondaryHandView->Node(), AttachToLeftHand ? target.RightHandWeaponPoint : target.LeftHandWeaponPoint);
    // The weapon and its second part always take opposite hands: with AttachToLeftHand the weapon
    // goes left and the part right. The mannequin is told last, when AdditionalRoot already gives
    // the right answer.
    Hang(Node(), AttachToLeftHand ? target.LeftHandWeaponPoint : target.RightHandWeaponPoint);
    target.OnAttached(*this);
}

// Brings the second part home, or it would stay in the character's other hand when the weapon is
// taken away.
void WeaponAttachment::Detach(Mannequin&)
{
    if (SecondaryHandView)
        SecondaryHandView->Node().SetParent(&Node(), false);
}

SceneNode* WeaponAttachment::AdditionalRoot() const
{
    // Names the second part only while it hangs away from the weapon, so after Detach there is
    // none.
    return SecondaryHandView && SecondaryHandView->Node().Parent() != &Node() ? &SecondaryHandView->Node() : nullptr;
}

void WeaponAttachment::OnAnimatorIk()
{
    if (!_secondGrip)
        return;
    // Read anew on each call, because the grip moves with the hand that holds the weapon.
    auto& grip = _secondGrip->GetTransform();
    Target->Animator().Goal(AttachToLeftHand ? Hand::Right : Hand::Left) = {grip.Position(), grip.Rotation(), 1, 1};
}

void AAttachment::Describe(TypeBuilder<AAttachment>& type) { type.Define<SceneBehaviour>({}); }

void SkinnedMeshAttachment::Describe(TypeBuilder<SkinnedMeshAttachment>& type)
{
    type.Define<AAttachment>({FIELD(_rootBonePath), FIELD(_bonePaths)});
    // Runs after the fields are loaded, so paths that came with them are seen and kept.
    type.AfterLoad<&SkinnedMeshAttachment::UpdateTransformPaths>();
}

void CollarAttachment::Describe(TypeBuilder<CollarAttachment>& type) { type.Define<SkinnedMeshAttachment>({}); }
void BodyAttachment::Describe(TypeBuilder<BodyAttachment>& type)
{
    type.Define<SkinnedMeshAttachment>({FIELD(Collar)});
}
void HeadAttachment::Describe(TypeBuilder<HeadAttachment>& type) { type.Define<SkinnedMeshAttachment>({}); }
void LegsAttachment::Describe(TypeBuilder<LegsAttachment>& type) { type.Define<SkinnedMeshAttachment>({}); }
void WingsAttachment::Describe(TypeBuilder<WingsAttachment>& type) { type.Define<AAttachment>({}); }

void WeaponAttachment::Describe(TypeBuilder<WeaponAttachment>& type)
{
    type.Define<AAttachment>({FIELD(TwoHandedWeapon), FIELD(AttachToLeftHand), FIELD(SecondaryHandView)});
    // Has to follow loading, as it looks at two loaded fields: a weapon with a second part counts
    // as two-handed even if its flag says no.
    type.AfterLoad<&WeaponAttachment::NoteSecondHand>();
}

}
