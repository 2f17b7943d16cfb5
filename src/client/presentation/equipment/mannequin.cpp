#include "client/presentation/equipment/mannequin.h"

#include "client/presentation/actors/actor_animation_proxy.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "client/presentation/equipment/weapon_shiny_material_proxy.h"
#include "config/game_config/game_config_provider.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/renderer.h"
#include "engine_support/scene/scene_node_extension.h"

#include <algorithm>

using namespace Lib::Engine;
using Mechanic::Battle::Impl::Client::ActorAnimationProxy;
using Mechanic::Battle::Impl::Client::ControlMaterialProxy;
using Mechanic::Battle::Impl::Shared::Configs::GameConfigProvider;

namespace App::Client::Battle::Views::Equipment::Attachment
{

namespace
{

// in the order of AttachmentRequest
constexpr ItemSlot slotsWithModels[] = {ItemSlot::Body, ItemSlot::Head, ItemSlot::Legs, ItemSlot::Wings,
                                        ItemSlot::Weapon};

template <class TRequest>
concept Wearable = requires(TRequest request) { request.Color; };

ItemSlot SlotOf(const AttachmentRequest& request) { return slotsWithModels[request.index()]; }

const std::string& KeyOf(const AttachmentRequest& request)
{
    return std::visit([](auto& known) -> auto& { return known.AttachmentReference.Key(); }, request);
}

template <Wearable TRequest>
bool LookAlike(const TRequest& a, const TRequest& b)
{
    return a.Color == b.Color;
}

bool LookAlike(const HeadAttachmentRequest& a, const HeadAttachmentRequest& b)
{
    return a.Color == b.Color && a.HideCollar == b.HideCollar;
}

bool LookAlike(const WeaponAttachmentRequest& a, const WeaponAttachmentRequest& b)
{
    return a.Grade == b.Grade && a.GradeIsShiny == b.GradeIsShiny && a.AnimationId == b.AnimationId;
}

bool LookAlike(const WingsAttachmentRequest&, const WingsAttachmentRequest&) { return true; }

bool AreCompatible(const AttachmentRequest& a, const AttachmentRequest& b)
{
    return a.index() == b.index() && KeyOf(a) == KeyOf(b) &&
           std::visit([&]<class T>(const T& first) { return LookAlike(first, std::get<T>(b)); }, a);
}

void ShineIfDue(SceneNode& weapon, const WeaponAttachmentRequest& request)
{
    auto shiny = weapon.FindComponent<WeaponShinyMaterialProxy>();
    if (!shiny || !request.GradeIsShiny)
        return;
    auto& loot = GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig;
    if (auto* color = loot.ColorByLootGrade.Find(request.Grade); color && request.Grade >= loot.ShinyWeaponsGrade)
        shiny->ApplyMaterial(*color);
}

void Release(const PendingLoad<SceneNode>& load)
{
    if (load.IsValid())
        load.Release();
}

template <class Visit>
void ForEachRoot(AAttachment& attachment, const Visit& visit)
{
    visit(attachment.Node());
    if (auto* root = attachment.AdditionalRoot())
        visit(*root);
}

}

Mannequin::~Mannequin()
{
    for (auto& pending : _pendingAttachmentRequests)
        Release(pending.Load);
    for (auto& worn : _activeAttachments)
        Release(worn.Load);
}

Animator& Mannequin::Animator() const { return *Node().FindComponent<Lib::Engine::Animator>(); }

void Mannequin::OnCreated() { Animator().Culling = AnimatorCulling::Completely; }

// An animator that was off has forgotten it.
void Mannequin::OnEnabled() { SetStance(_stance); }

void Mannequin::FindBones()
{
    auto find = [this](Ref<Transform>& bone, std::string_view name) {
        if (auto node = bone ? nullptr : FindChildWithName(Node(), name))
            bone = &node->GetTransform();
    };
    find(LeftFoot, BONE_L_FOOT);
    find(RightFoot, BONE_R_FOOT);
    find(LeftHandWeaponPoint, BONE_L_HAND);
    find(RightHandWeaponPoint, BONE_R_HAND);
    find(WingsPoint, BONE_WINGS);
}

void Mannequin::EnqueueAttachmentRequest(AttachmentRequest request)
{
    const auto slot = SlotOf(request);
    auto isRival = [&](auto& known) { return SlotOf(known.Request) == slot; };
    auto isAlike = [&](auto& known) { return AreCompatible(known.Request, request); };
    if (std::ranges::any_of(_pendingAttachmentRequests, isRival)
            ? std::ranges::any_of(_pendingAttachmentRequests, isAlike)
            : std::ranges::any_of(_activeAttachments, isAlike))
        return;
    DropPending(slot);
    _pendingAttachmentRequests.push_back({std::move(request)});
}

void Mannequin::AttachNow(AttachmentRequest request, const SceneNode& blueprint)
{
    ShowAttachments();
    Attach(request, blueprint, {});
}

ContentLoadingState Mannequin::AttachmentLoadingState() const
{
    auto state = ContentLoadingState::None;
    for (auto& pending : _pendingAttachmentRequests)
        if (!pending.Load.IsDone())
        {
            const auto download = pending.Load.GetDownloadStatus();
            state = LoadingStateExtensions::MergeState(state, download.DownloadedBytes < download.TotalBytes
                                                                  ? ContentLoadingState::Downloading
                                                                  : ContentLoadingState::Loading);
        }
    return state;
}

void Mannequin::OnUpdate()
{
    auto& requests = _pendingAttachmentRequests;
    for (auto& pending : requests)
        if (!pending.Load.IsValid())
            pending.Load = Catalogue::Load<SceneNode>(KeyOf(pending.Request));

    const auto ready = std::ranges::find_if(requests, [this](auto& pending) { return HasTemplate(pending); });
    if (ready == requests.end())
        return;

    // out of the list first: listeners may enqueue
    const auto taken = std::move(*ready);
    requests.erase(ready);
    Attach(taken.Request, *taken.Load.Result(), taken.Load);

    if (GetAttachment(ItemSlot::Head) && GetAttachment(ItemSlot::Body) && GetAttachment(ItemSlot::Legs))
        ShowAttachments();
}

bool Mannequin::HasTemplate(Pending& pending) const
{
    if (pending.HasFailed || !pending.Load.IsDone())
        return false;
    auto* blueprint = pending.Load.Result();
    auto attachment = blueprint ? blueprint->FindComponent<AAttachment>() : nullptr;
    pending.HasFailed = !attachment || attachment->Slot() != SlotOf(pending.Request);
    if (pending.HasFailed)
        ReportNoOriginal(KeyOf(pending.Request), pending.Load);
    return !pending.HasFailed;
}

// The copy is made only now, so that no loose helmet stands in the scene while it waits for its turn.
void Mannequin::Attach(const AttachmentRequest& request, const SceneNode& blueprint, TemplateLoad load)
{
    TakeOff(SlotOf(request));
    auto& attachment = *Instantiate(blueprint, &Node()).FindComponent<AAttachment>();
    attachment.SetName(blueprint.Name());
    _activeAttachments.push_back({&attachment, request, load});

    if (auto* head = std::get_if<HeadAttachmentRequest>(&request))
        static_cast<HeadAttachment&>(attachment).HideCollar = head->HideCollar;
    if (auto* weapon = std::get_if<WeaponAttachmentRequest>(&request))
    {
        ShineIfDue(attachment.Node(), *weapon);
        SetStance(weapon->AnimationId);
    }

    std::visit(
        [&]<class T>(const T& known) {
            if constexpr (Wearable<T>)
                static_cast<SkinnedMeshAttachment&>(attachment).SetItemColorConfig(known.Color);
            attachment.Attach(*this);
            if constexpr (Wearable<T>)
            {
                RebindAnimator(known.RebindStrategy);
                if (known.AttachmentPostprocessCallback)
                    known.AttachmentPostprocessCallback(attachment);
            }
        },
        request);
}

void Mannequin::RebindAnimator(AnimatorRebindStrategy strategy)
{
    using Proxy = ActorAnimationProxy;
    auto& animator = Animator();

    // who is down drops his items one by one, and would stand up to fall again for each
    if (animator.GetBool(Proxy::IS_DEAD_HASH) || animator.GetBool(Proxy::WINNER_HASH))
        return;

    // The server tells the velocity only now and then: until the next time he would glide.
    const float sideways = animator.GetFloat(Proxy::VELOCITY_X_HASH);
    const float forward = animator.GetFloat(Proxy::VELOCITY_Z_HASH);
    const int stance = animator.GetInteger(Proxy::WEAPON_HASH);
    const auto state = animator.State();

    animator.Rebind();
    animator.SetFloat(Proxy::VELOCITY_X_HASH, sideways);
    animator.SetFloat(Proxy::VELOCITY_Z_HASH, forward);
    animator.SetInteger(Proxy::WEAPON_HASH, stance);
    if (strategy == AnimatorRebindStrategy::SaveState)
    {
        animator.Play(state.NameHash, 0, state.NormalizedTime);
        animator.Advance(static_cast<float>(Clock::Delta()));
    }
}

void Mannequin::SetStance(int stance) { Animator().SetInteger(ActorAnimationProxy::WEAPON_HASH, _stance = stance); }

void Mannequin::ShowAttachments()
{
    if (std::exchange(_bodyPartsLoaded, true))
        return;
    for (auto& worn : _activeAttachments)
        ForEachRoot(*worn.Attachment, [](SceneNode& root) { root.SetActive(true); });
}

AAttachment* Mannequin::GetAttachment(ItemSlot slot) const
{
    if (std::ranges::count(slotsWithModels, slot) == 0)
        throw OutOfRangeError("Specified argument was out of the range of valid values.", "slot");
    for (auto& worn : _activeAttachments)
        if (SlotOf(worn.Request) == slot)
            return worn.Attachment.Get();
    return nullptr;
}

void Mannequin::OnAttached(AAttachment& attachment)
{
    ForEachRoot(attachment, [this](SceneNode& root) { Wear(root); });
    OnAttachedEvent.Raise(attachment);
}

void Mannequin::Wear(SceneNode& piece)
{
    piece.SetActive(_bodyPartsLoaded);
    if (IsOnStage)
        MannequinExtensions::ThinOutlines(piece);
    if (auto looks = Node().FindComponentAbove<ControlMaterialProxy>())
        looks->AddRenderers(piece);
}

void Mannequin::StopWearing(SceneNode& piece)
{
    if (auto looks = Node().FindComponentAbove<ControlMaterialProxy>())
        looks->RemoveRenderers(piece);
}

void Mannequin::Detach(ItemSlot slot)
{
    DropPending(slot);
    TakeOff(slot);
}

void Mannequin::TakeOff(ItemSlot slot)
{
    const auto found = std::ranges::find(_activeAttachments, slot, [](auto& worn) { return SlotOf(worn.Request); });
    if (found == _activeAttachments.end())
        return;
    const auto worn = std::move(*found);
    _activeAttachments.erase(found);
    if (slot == ItemSlot::Weapon)
        SetStance(0);

    if (auto* attachment = worn.Attachment.Get())
    {
        attachment->Detach(*this);
        StopWearing(attachment->Node());
        OnDetachedEvent.Raise(*attachment);
        attachment->Node().SetActive(false);
        attachment->Node().SetParent(nullptr, false);
        Destroy(attachment->Node());
    }
    Release(worn.Load);
}

void Mannequin::DropPending(ItemSlot slot)
{
    const auto found =
        std::ranges::find(_pendingAttachmentRequests, slot, [](auto& pending) { return SlotOf(pending.Request); });
    if (found == _pendingAttachmentRequests.end())
        return;
    Release(found->Load);
    _pendingAttachmentRequests.erase(found);
}

void Mannequin::TearDown()
{
    for (auto slot : slotsWithModels)
        Detach(slot);
}

void Mannequin::OnAnimatorIk(int)
{
    if (auto* weapon = ikActive ? GetAttachment(ItemSlot::Weapon) : nullptr)
        static_cast<WeaponAttachment*>(weapon)->OnAnimatorIk();
}

void Mannequin::Describe(TypeBuilder<Mannequin>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(ikActive),
        FIELD(IsOnStage),
        FIELD(LeftFoot),
        FIELD(RightFoot),
        FIELD(LeftHandWeaponPoint),
        FIELD(RightHandWeaponPoint),
        FIELD(WingsPoint),
    });
    type.Needs<Lib::Engine::Animator>();
    type.AfterLoad<&Mannequin::FindBones>();
}

void MannequinExtensions::ThinOutlines(SceneNode& figure)
{
    constexpr float widthOnStage = 0.014f;
    std::vector<Renderer*> pieces;
    figure.FindComponentsBelow(pieces, true);
    for (auto* piece : pieces)
    {
        auto block = piece->Block();
        block.SetFloat(ShaderPropertyId("_OutlineWidth"), widthOnStage);
        piece->SetBlock(block);
    }
}

}
