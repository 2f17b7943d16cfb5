#pragma once

#include "config/forward.h"
#include "config/items/item_slot.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/scene/transform.h"
#include "engine_support/scene/transform_path.h"

#include <vector>

// The components on the roots of equipment models, which join them to a character.
namespace App::Client::Battle::Views::Equipment::Attachment
{

class AttachmentPoint;
class Mannequin;

using Mechanic::Battle::Impl::Shared::Configs::ItemSlot;

class AAttachment : public Lib::Engine::SceneBehaviour
{
public:
    // The model takes the character's layer; its particle systems keep theirs.
    void Attach(Mannequin& target);
    virtual void Detach(Mannequin& /*target*/) {}

    virtual ItemSlot Slot() const { return ItemSlot::None; }

    // What belongs to it but hangs elsewhere on the character: a collar, a shield. Mostly none.
    virtual Lib::Engine::SceneNode* AdditionalRoot() const { return nullptr; }

    static void Describe(Lib::Engine::TypeBuilder<AAttachment>& type);

protected:
    Lib::Engine::Ref<Mannequin> Target;

private:
    virtual void DoAttach(Mannequin& /*target*/) {}
};

// It follows the character's skeleton. Its template has a copy of that, which tells where each bone is found.
class SkinnedMeshAttachment : public AAttachment
{
public:
    using ColorConfig = Mechanic::Battle::Impl::Shared::Configs::ItemColorConfig;

    // None leaves the colours as they are.
    const ColorConfig* ItemColorConfig() const;
    virtual void SetItemColorConfig(const ColorConfig* config);

    // All its paths lead to bones of the same names there.
    bool Fits(Lib::Engine::SceneNode& character) const;

    static void Describe(Lib::Engine::TypeBuilder<SkinnedMeshAttachment>& type);

protected:
    // What doesn't fit is logged; the other bones are bound all the same.
    template <class TPoint>
    void Bind(Mannequin& target);

private:
    void UpdateTransformPaths();
    void UpdateBones(const AttachmentPoint* point, const std::string& pointType);
    Lib::Engine::SceneNode* FindRootBone(Lib::Engine::SceneNode* expected) const;
    void LogMismatch(const char* what) const;

    Lib::Engine::TransformPath _rootBonePath;
    std::vector<Lib::Engine::TransformPath> _bonePaths; // from the root bone, in the renderer's order
    Lib::Engine::Ref<const ColorConfig> _lastColorConfig;
};

// Belongs to a body, which takes it from a pool.
class CollarAttachment final : public SkinnedMeshAttachment
{
public:
    static void Describe(Lib::Engine::TypeBuilder<CollarAttachment>& type);

private:
    void DoAttach(Mannequin& target) override;
};

class HeadAttachment final : public SkinnedMeshAttachment
{
public:
    bool HideCollar = false;

    ItemSlot Slot() const override { return ItemSlot::Head; }

    static void Describe(Lib::Engine::TypeBuilder<HeadAttachment>& type);

private:
    void DoAttach(Mannequin& target) override;
};

class BodyAttachment final : public SkinnedMeshAttachment
{
public:
    Lib::Engine::Ref<CollarAttachment> Collar; // a template; it shows under a head that doesn't hide it

    void Detach(Mannequin& target) override;
    void SetItemColorConfig(const ColorConfig* config) override;
    ItemSlot Slot() const override { return ItemSlot::Body; }
    Lib::Engine::SceneNode* AdditionalRoot() const override;

    static void Describe(Lib::Engine::TypeBuilder<BodyAttachment>& type);

private:
    void DoAttach(Mannequin& target) override;
    void OnAttachedToMannequinEvent(AAttachment& attachment);
    void ShowCollar();
    void HideCollar();

    Lib::Engine::Ref<CollarAttachment> _collarInstance;
};

class LegsAttachment final : public SkinnedMeshAttachment
{
public:
    ItemSlot Slot() const override { return ItemSlot::Legs; }

    static void Describe(Lib::Engine::TypeBuilder<LegsAttachment>& type);

private:
    void DoAttach(Mannequin& target) override;
};

class WingsAttachment final : public AAttachment
{
public:
    ItemSlot Slot() const override { return ItemSlot::Wings; }

    static void Describe(Lib::Engine::TypeBuilder<WingsAttachment>& type);

private:
    void DoAttach(Mannequin& target) override;
};

class WeaponAttachment final : public AAttachment
{
public:
    bool TwoHandedWeapon = false; // the free hand grips its node "Secondary"
    bool AttachToLeftHand = false;
    Lib::Engine::Ref<Lib::Engine::Transform> SecondaryHandView; // goes into the other hand

    void Detach(Mannequin& target) override;
    ItemSlot Slot() const override { return ItemSlot::Weapon; }
    Lib::Engine::SceneNode* AdditionalRoot() const override;

    // Gives the free hand its goal.
    void OnAnimatorIk();

    static void Describe(Lib::Engine::TypeBuilder<WeaponAttachment>& type);

private:
    void DoAttach(Mannequin& target) override;
    void NoteSecondHand() { TwoHandedWeapon = TwoHandedWeapon || SecondaryHandView; }

    Lib::Engine::Ref<Lib::Engine::SceneNode> _secondGrip;
};

}
