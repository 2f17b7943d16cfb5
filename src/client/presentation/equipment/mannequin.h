#pragma once

#include "battle/foundation/model/attachments.h"
#include "client/presentation/equipment/attachment_components.h"
#include "client/presentation/equipment/content_loading_state.h"
#include "engine/animation/animator.h"
#include "engine_support/pooling/poolable_object.h"

#include <variant>

namespace App::Client::Battle::Views::Equipment::Attachment
{

using AttachmentRequest = std::variant<BodyAttachmentRequest, HeadAttachmentRequest, LegsAttachmentRequest,
                                       WingsAttachmentRequest, WeaponAttachmentRequest>;

// The root of a character's skeleton, which dresses itself.
//
// - A request waits until its template has loaded; what is worn stays on until then. One is put on in a frame.
// - Nothing shows until head, body and legs have been there together. From then on, also after a stay in a pool, each
//   piece shows as it comes.
// - A template that fails to load is an error entry, and its request waits for the next one of its kind.
class Mannequin final : public Lib::Engine::SceneBehaviour,
                        public Lib::Engine::IAnimatorIkListener,
                        public Lib::Engine::Pooling::ITearDown
{
public:
    static constexpr std::string_view BONE_L_FOOT = "Bone_L_Foot";
    static constexpr std::string_view BONE_R_FOOT = "Bone_R_Foot";
    static constexpr std::string_view BONE_L_HAND = "Weapon_Point_L";
    static constexpr std::string_view BONE_R_HAND = "Weapon_Point_R";
    static constexpr std::string_view BONE_WINGS = "Bone_Spine_2";

    Lib::Engine::EventList<AAttachment&> OnAttachedEvent;
    Lib::Engine::EventList<AAttachment&> OnDetachedEvent;

    bool ikActive = false;  // the free hand grips a two-handed weapon
    bool IsOnStage = false; // seen from near: what he wears gets thin outlines

    // Found by their names. A monster has only some.
    Lib::Engine::Ref<Lib::Engine::Transform> LeftFoot;
    Lib::Engine::Ref<Lib::Engine::Transform> RightFoot;
    Lib::Engine::Ref<Lib::Engine::Transform> LeftHandWeaponPoint;
    Lib::Engine::Ref<Lib::Engine::Transform> RightHandWeaponPoint;
    Lib::Engine::Ref<Lib::Engine::Transform> WingsPoint;

    ~Mannequin() override;

    Lib::Engine::Animator& Animator() const;

    // It takes the place of a waiting one of its kind. One that asks for what is waiting, or else worn, is dropped.
    void EnqueueAttachmentRequest(AttachmentRequest request);

    // For pictures and films, which have their templates and can't wait. It shows at once.
    void AttachNow(AttachmentRequest request, const Lib::Engine::SceneNode& blueprint);

    // of all that wait
    ContentLoadingState AttachmentLoadingState() const;

    // None where nothing is worn. A slot without models, as the ring's, is an OutOfRangeError.
    AAttachment* GetAttachment(ItemSlot slot) const;

    template <class T>
    T* GetAttachment() const
    {
        for (auto& worn : _activeAttachments)
            if (auto attachment = worn.Attachment.template As<T>())
                return attachment.Get();
        return nullptr;
    }

    // Destroys what is worn there, and drops the request that waits for it.
    void Detach(ItemSlot slot);

    void TearDown() override;

    // For attachments: one is in its place; a further piece of one comes or goes.
    void OnAttached(AAttachment& attachment);
    void Wear(Lib::Engine::SceneNode& piece);
    void StopWearing(Lib::Engine::SceneNode& piece);

    static void Describe(Lib::Engine::TypeBuilder<Mannequin>& type);

private:
    using TemplateLoad = Lib::Engine::PendingLoad<Lib::Engine::SceneNode>;

    struct Pending
    {
        AttachmentRequest Request;
        TemplateLoad Load{};
        bool HasFailed = false;
    };

    struct Active
    {
        Lib::Engine::Ref<AAttachment> Attachment;
        AttachmentRequest Request{};
        TemplateLoad Load{}; // keeps its meshes
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnAnimatorIk(int layer) override;

    void FindBones();
    bool HasTemplate(Pending& pending) const;
    void Attach(const AttachmentRequest& request, const Lib::Engine::SceneNode& blueprint, TemplateLoad load);
    void RebindAnimator(AnimatorRebindStrategy strategy);
    void SetStance(int stance);
    void ShowAttachments();
    void TakeOff(ItemSlot slot);
    void DropPending(ItemSlot slot);

    // at most one of each kind, the oldest first
    std::vector<Pending> _pendingAttachmentRequests;
    std::vector<Active> _activeAttachments;

    int _stance = 0;
    bool _bodyPartsLoaded = false;
};

namespace MannequinExtensions
{

inline ContentLoadingState GetAttachmentLoadingState(const Mannequin* mannequin)
{
    return mannequin ? mannequin->AttachmentLoadingState() : ContentLoadingState::None;
}

// For a figure on a stage, which is near: the battle's outlines are made for a far camera.
void ThinOutlines(Lib::Engine::SceneNode& figure);

}

}
